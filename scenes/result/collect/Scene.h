#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"
#include "scenes/result/collect/Rows.h"

namespace Ivra::Scenes::Common {
class CollectWordMasterData;
}

// The overlay "Result.Collect": what a battle has done for the word collection that is running. The missions count up
// one after the other, then their total shows. The first tap skips that, the next one closes.
namespace Ivra::Scenes::Result::Collect {

using Mission = std::shared_ptr<Common::CollectWordMissionData>;

class Model : public Common::Dialog::Model {
public:
    std::function<void()> callback;

    // The missions in the order of the list. The quest's bonuses that the battle didn't get are one row at its end.
    static std::vector<Mission> ShownMissions(const std::vector<Mission>& missions);
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClick;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    Engine::Ref<Engine::Text> txtGetAp;  // the total
    Engine::Ref<Engine::Image> iconIvra;
    Engine::Ref<Engine::Animator> aniAp;
    Engine::Ref<Engine::ScrollView> list;
    Engine::Ref<Engine::Transform> trans;  // its content
    DERIVED_RECORD(View, Common::Dialog::View, btnNext, txtGetAp, iconIvra, aniAp, list, trans)

    static View* Create();
    void SetAp(int32_t total);
    void SetButtonStatus(bool isNext);
    // Until the row and those that follow it closely can be seen.
    Engine::Routine MoveScrollBar(Engine::Ref<Engine::Transform> row);
    Engine::Routine ReturnToTop();

private:
    Engine::Routine GlideTo(float target, float speed);  // in units a second
};

class Control : public StepControl {
public:
    void OnStart() override;
    void Setup() override;
    void OnBack() override { OnClickNext(); }
    void OnOverrideDestroy() override;

private:
    View& CollectView() const { return *OwnView<View>(); }
    void OnClickNext();
    Engine::Routine RunAnim();
    void ShowTotal();

    std::vector<Engine::Ref<BonusView>> rewards;
    Engine::RoutineHandle runAnim_;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().callback = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Result::Collect
