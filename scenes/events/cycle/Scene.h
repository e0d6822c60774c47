#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <queue>
#include <vector>

#include "api/event/EventCalls.h"
#include "data/util/IvraCommon.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/items/DropItemPart.h"
#include "widgets/CharaIconView.h"
#include "widgets/CharacterParamView.h"
#include "widgets/PageMarks.h"
#include "widgets/ScrollFixed.h"

// The overlay "Map.EventListDialog.TrialCycle": courses of trials, one at a time. Each trial has a page with its
// character and some advice; from there the player starts it, or opens it from the library. Who has cleared a whole
// course gets its reward. It remembers where the player was.
namespace Ivra::Scenes::Map::EventListDialog::TrialCycle {

namespace Dialog = Common::Dialog;

using Cycle = std::shared_ptr<Http::Event::TrialCycle>;
using Element = std::shared_ptr<Http::Event::TrialCycleElement>;
using Start = std::shared_ptr<Http::LoadingEvent>;

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Http::Event::GetTrialCycleResponse> resp,
             std::shared_ptr<Http::Event::GetTrialScheduleResponse> schedule)
        : resp(std::move(resp)), ScheduleResponse(std::move(schedule)) {}

    std::shared_ptr<Http::Event::GetTrialCycleResponse> resp;                 // one cycle at least
    std::shared_ptr<Http::Event::GetTrialScheduleResponse> ScheduleResponse;  // nullptr: nobody knows
};

class Model : public Dialog::Model {
public:
    std::vector<Cycle> Cycles;
    int32_t IndexCycle = 0, IndexTrial = 0;
    std::queue<std::shared_ptr<Http::Item::Reward>> AcquiredRewardItem;  // still to be announced

    void Initialize(const Argument& argument);
    void SetSelectCycle(int32_t cycle_id);  // at its first trial
    const Http::Event::TrialCycle& SelectingCycle() const { return *Cycles[static_cast<size_t>(IndexCycle)]; }
    const Element& SelectingCyclePage() const {
        return SelectingCycle().cycle_elements[static_cast<size_t>(IndexTrial)];
    }
    OpenStatus EventOpenStaus() const {
        return Util::IvraCommon::GetEventOpenStatus(SelectingCyclePage()->trial.get());
    }
    // When the trial of this card begins next; nullptr when that isn't known.
    Start GetFirstSchedule(int32_t card_id) const;

private:
    std::map<int32_t, std::vector<Start>> TrialSchedules;  // by card, the soonest first
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> _txtCycleName, _txtScheduleTime;
    Engine::Ref<Engine::Transform> _scrollRoot;  // the course's characters
    Engine::TemplateAsset _prefabArrow, _goLabelStart, _goLabelEnd, _goLuckMax;
    Engine::Ref<Engine::SceneObject> reward;  // with its heading
    Engine::Ref<Common::DropItemPart> _cycleReward;
    Engine::Ref<Engine::SceneObject> _goDone;  // the reward was earned
    Engine::Ref<ZLKIT::GUI::ReuseScroll> detailReuseScroll;
    Engine::Ref<Common::ScrollFixed> fixedScrollRect;
    Engine::TemplateOf<Common::CharacterParamView> page;
    Engine::Ref<Common::SlideCircle> slideCircle;
    Engine::Ref<Engine::Button> arrowLeft, arrowRight, _btnCycleSwitcing;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnConfirm;
    DERIVED_RECORD(View, Dialog::View, _txtCycleName, _txtScheduleTime, _scrollRoot, _prefabArrow, _goLabelStart,
                   _goLabelEnd, _goLuckMax, reward, _cycleReward, _goDone, detailReuseScroll, fixedScrollRect, page,
                   slideCircle, arrowLeft, arrowRight, _btnCycleSwitcing, _btnConfirm)

    std::function<void(int32_t index)> onClickTrialIcon;

    static View* Create();
    void ResetView(const Http::Event::TrialCycle& cycle);
    void UpdateSlideCircle(int32_t index);
    void SetArrows(bool hasLeft, bool hasRight);
    void SetConfirmButtonState(const Model& model);

private:
    Common::CharaIconView* CreateCell(int32_t cardBaseId);
    void CreateLuckMaxIcon(Common::CharaIconView& icon);
    void CreateStartGoalLabel(Common::CharaIconView& icon, size_t index, size_t last);
    void SetRewardStatus(int32_t status);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;
    void Setup() override;

private:
    void ShowCycle();
    static void RefreshDetailView(Common::CharacterParamView& page, const Http::Event::TrialCycleElement& element);
    static void SetButtonOpenCharaDetail(Common::CharacterParamView& page, std::function<void()> action);
    void SelectTrial(int32_t index, bool scrolls);
    void SetSlideCircleWithArrows(int32_t index);
    void OnClickSwitchCycle();
    void OnConfirm();
    void ShowAcquiredReward();
};

class Scene : public Dialog::Scene {
public:
    // Asks for the courses and opens the dialog. The callback tells whether it has opened.
    static void Open(std::function<void(bool isOpen)> onConnectionDone = {});

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().Initialize(*argument); }
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialCycle
