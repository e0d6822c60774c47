#pragma once

#include <array>
#include <deque>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"

// The overlay "Result.Mission": the tasks of a quest, of which the battle has fulfilled one for the first time, and
// what that earns.
namespace Ivra::Scenes::Result::Mission {

using Rewards = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

class Model : public Common::Dialog::Model {
public:
    std::function<void()> callback;
};

// A task, with the star that it earns.
class MissionRowView : public Engine::Component {
public:
    enum class State { Open, New, Done };

    Engine::Ref<Engine::Text> txtTheme;
    Engine::Ref<Engine::SceneObject> imgOff, imgOn;
    Engine::Ref<Engine::Animator> aniClear;  // "entry" for a new star, "stay" for an old one
    RECORD(MissionRowView, txtTheme, imgOff, imgOn, aniClear)

    void Set(const std::string& mission, State state);
};

class View : public Common::Dialog::View {
public:
    static constexpr size_t MissionNum = 3;

    std::function<void()> onPlayDropScene;  // the stars stand

    std::array<Engine::Ref<MissionRowView>, MissionNum> rows;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    std::vector<Engine::Ref<Engine::Transform>> posTrans;
    Engine::Ref<Engine::Transform> onePosTran;
    DERIVED_RECORD(View, Common::Dialog::View, rows, closeBtn, posTrans, onePosTran)

    static View* Create();
    void SetDropItems(int64_t packId);

protected:
    void OnAnimetionEvent(int32_t param) override;
};

class Control : public StepControl {
public:
    void OnStart() override;
    void Setup() override;
    void OnBack() override;
    void OnOverrideDestroy() override;

private:
    void HandOutNext();

    std::deque<std::shared_ptr<Http::Result::RewardItem>> toHandOut_;  // things first, then characters
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().callback = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Result::Mission
