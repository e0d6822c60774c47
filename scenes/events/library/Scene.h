#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/events/FilterToggles.h"
#include "scenes/events/library/Argument.h"
#include "scenes/events/library/Reservations.h"
#include "scenes/events/library/Rows.h"

// The overlay "Map.EventListDialog.TrialLibrary". One page is a timetable of the trials to come, which the player can
// reserve: a line tells him when one begins. The other has the trials that can be opened for points while they are
// closed.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    TabStatus type_{};
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Toggle> tabScheduleList, tabTrialLibrary;
    Engine::Ref<Schedule::ScheduleList> reuseScrollSchedule;
    Engine::Ref<LibraryList> reuseScrollLibrary;
    Engine::Ref<Engine::SceneObject> scheduleTools, libraryTools;  // below the lists
    Engine::Ref<Engine::Toggle> CheckBtn;                          // a tap is for all starts of a trial
    Engine::Ref<Engine::Button> btnRelease, btnHelp;
    FilterToggles elementToggles;
    Engine::Ref<Engine::Text> txtTrialPoint;
    Engine::Ref<Engine::SceneObject> objTrialPointTabInfo, objTrialPointInfo;  // there is something new in the library
    DERIVED_RECORD(View, Dialog::View, tabScheduleList, tabTrialLibrary, reuseScrollSchedule, reuseScrollLibrary,
                   scheduleTools, libraryTools, CheckBtn, btnRelease, btnHelp, elementToggles, txtTrialPoint,
                   objTrialPointTabInfo, objTrialPointInfo)

    LibraryCellView::OnClickCard onClickLibraryCell;
    Schedule::ScheduleCellView::OnClickCard onClickScheduleCell, onLongClickScheduleCell;

    const PushScheduleDatas* activePushList = nullptr;  // what is reserved

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    void SetupScroll(TabStatus category);
    void UpdateTrialPointText();
    // Shows the trials that can be reopened; then the player has seen what is new.
    void CreateLibraryScroll();
    void UpdateScheduleList();
    // Those of the timetable that the element filter lets through.
    std::vector<std::shared_ptr<Http::LoadingEvent>> ListedStarts() const;

private:
    bool CheckElementFilterByEventId(int32_t eventId) const;
    std::vector<LibraryData> LibraryRows() const;
    static void AddScrollTrialLibraryItem(int32_t difficulty,
                                          const std::vector<std::shared_ptr<TrialLibraryData>>& trials,
                                          std::vector<LibraryData>& rows);
    std::vector<Schedule::ScheduleData> ScheduleRows() const;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void Setup() override;

private:
    // Each list is asked for once.
    void RequestGetTrialData(TabStatus type, std::function<void()> callback);
    void SetupScroll(TabStatus category);
    void ShowList();
    void OnCreateScrollComplete();
    void OnClickLibraryCardIcon(const std::shared_ptr<TrialLibraryData>& trial);
    void OnClickScheduleCardIcon(const Http::LoadingEvent& start);
    static void OnLongClickScheduleCardIcon(int32_t cardId);
    void OnClickRelease();

    TabStatus viewingTab{};
    bool IsFinishedRequestGetTrialSchedule = false, IsFinishedRequestGetTrialLibrary = false;
    PushScheduleDatas pushScheduleDatas;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().type_ = argument->type_;
        Own<Model>().closed = argument->closed;
    }
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
