#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/store/model/TrialLibraryData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/CustomButton.h"
#include "framework/ui/widgets/TableViewController.h"

namespace Ivra::Http {
struct LoadingEvent;
}

// The rows of the library's two lists: a heading, up to four characters, or a remark at the end.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

class PushScheduleDatas;

struct LibraryData {
    std::vector<std::shared_ptr<TrialLibraryData>> trialLibraryDatas;  // empty in a row of text
    std::string titleText, lastText;
    int32_t useLibraryPoint = 0;  // what a trial below this heading costs

    bool HasCards() const { return !trialLibraryDatas.empty(); }
};

// A list's rows, as high as they have to be.
template <class Row>
class RowList : public ZLKIT::GUI::TableViewController<Row> {
public:
    void Show(std::vector<Row> rows) {
        this->Clear();
        this->tableData = std::move(rows);
        this->SetScrollPos(1);
        Refresh();
    }
    void Refresh() { this->UpdateContents(); }

protected:
    float CellSizeAtIndex(int index) override {
        constexpr float kHeading = 76, kCards = 168, kRemark = 104;
        const Row& row = this->tableData[static_cast<size_t>(index)];
        return row.HasCards() ? kCards : row.titleText.empty() ? kRemark : kHeading;
    }
};

// Trials that can be reopened, by how hard they are.
class LibraryCellView : public ZLKIT::GUI::TableViewCell<LibraryData> {
public:
    struct QuestPanel {
        Engine::Ref<Engine::SceneObject> panel;
        Engine::Ref<Engine::Button> button;
        Engine::Ref<Engine::Image> cardImage;
        Engine::Ref<Engine::SceneObject> releaseObject, openObject, objLimited;  // reopened; open for all; only for now
        RECORD(QuestPanel, panel, button, cardImage, releaseObject, openObject, objLimited)
    };
    Engine::Ref<Engine::SceneObject> panelTitle, panelLibraryPoint, cardsPanel;
    Engine::Ref<Engine::Text> txtTitle, txtLibraryPoint, txtLast;
    std::vector<QuestPanel> questPanels;
    RECORD(LibraryCellView, panelTitle, panelLibraryPoint, cardsPanel, txtTitle, txtLibraryPoint, txtLast, questPanels)

    using OnClickCard = std::function<void(const std::shared_ptr<TrialLibraryData>&)>;
    OnClickCard onClickCard;
    void UpdateContent(const LibraryData& row, int index) override;
};

class LibraryList : public RowList<LibraryData> {};

namespace Schedule {

struct ScheduleData {
    std::vector<std::shared_ptr<Http::LoadingEvent>> loadingEvents;  // empty in a row of text
    std::string titleText, titleLast;

    bool HasCards() const { return !loadingEvents.empty(); }
};

// Trials that begin on one day. A tap reserves one, a long press tells about its character.
class ScheduleCellView : public ZLKIT::GUI::TableViewCell<ScheduleData> {
public:
    struct SchedulePanel {
        Engine::Ref<Engine::SceneObject> panel;
        Engine::Ref<IVKT::GUI::CustomButton> button;
        Engine::Ref<Engine::Image> cardImage;
        Engine::Ref<Engine::SceneObject> appointmentObject;  // the player will be told
        Engine::Ref<Engine::Text> timeText;
        RECORD(SchedulePanel, panel, button, cardImage, appointmentObject, timeText)
    };
    Engine::Ref<Engine::SceneObject> panelTitle, cardsPanel;
    Engine::Ref<Engine::Text> txtTitle, txtLast;
    std::vector<SchedulePanel> schedulePanels;
    RECORD(ScheduleCellView, panelTitle, cardsPanel, txtTitle, txtLast, schedulePanels)

    using OnClickCard = std::function<void(const Http::LoadingEvent& start)>;
    OnClickCard onClickCard, onLongClickCard;
    const PushScheduleDatas* reserved = nullptr;
    void UpdateContent(const ScheduleData& row, int index) override;
};

class ScheduleList : public RowList<ScheduleData> {};

}  // namespace Schedule
}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
