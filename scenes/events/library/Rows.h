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
};

// Trials that can be reopened, by how hard they are.
class LibraryCellView : public Engine::Component {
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
    void Setup(const LibraryData& row, const OnClickCard& onClickCard);
};

namespace Schedule {

struct ScheduleData {
    std::vector<std::shared_ptr<Http::LoadingEvent>> loadingEvents;  // empty in a row of text
    std::string titleText, titleLast;
};

// Trials that begin on one day. A tap reserves one, a long press tells about its character.
class ScheduleCellView : public Engine::Component {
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
    void Setup(const ScheduleData& row, const PushScheduleDatas& reserved, const OnClickCard& onClickCard,
               const OnClickCard& onLongClickCard);
};

}  // namespace Schedule
}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
