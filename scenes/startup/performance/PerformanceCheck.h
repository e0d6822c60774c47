#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/startup/performance/BattleStageView.h"

// The scene "PerformanceCheck": draws something like a battle for a moment, measures how fast that goes, and chooses
// the graphics options from it and from the device's memory. A device goes through it once, before the scene that it
// would open otherwise.
namespace Ivra::Scenes::PerformanceCheck {

struct Argument : Engine::Boxed {
    std::function<void()> onNextAction;
    std::string nextScene;
    Engine::Value nextSceneArg;

    Argument(std::function<void()> onNextAction, std::string nextScene, Engine::Value nextSceneArg)
        : onNextAction(std::move(onNextAction)),
          nextScene(std::move(nextScene)),
          nextSceneArg(std::move(nextSceneArg)) {}
};

class Model : public IVKT::Scene::ModelBase {
public:
    std::shared_ptr<Argument> argument;
};

// Holds what a battle's views need about them: its layers, the places of the cards, and its managers.
class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::SceneObject> stageViewPos;
    Engine::Ref<Engine::SceneObject> StretchPanel;  // keeps clear of notches
    std::vector<Engine::Ref<Engine::Transform>> cardPoses = std::vector<Engine::Ref<Engine::Transform>>(4);
    RECORD(View, stageViewPos, StretchPanel, cardPoses)
};

// Hides the staged battle from the player.
class MaskObj : public Engine::Component {
public:
    static MaskObj* Create();
    RECORD(MaskObj)
};

enum class PerformanceLevel : int32_t { LOWEST, LOW, NORMAL, HIGH, HIGHEST };

// `memory` in MB; `score` in frames per second.
PerformanceLevel LevelOf(float score, int32_t memory);
int32_t ResolutionOf(int32_t memory);

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Ready, Check, Commit, End, Term)

    static constexpr int32_t LIMIT_MEMORY_IOS = 1536, LIMIT_HIGHEST_MEMORY_IOS = 2560;  // MB

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void OnStart();
    void OnOverrideDestroy();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void OnView(Engine::SceneObject* made);
    void Ready_Init();
    void StageBattle();
    void Check_Init();
    void Check_Proc();
    void Commit_Init();
    void End_Init();
    void Term_Init();

    static void ChangeSIMPerformance(int32_t memory);
    static void ChangeBTLPerformance(float score, int32_t memory);

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
    Engine::Ref<BattleStageView> battleStageView;
    Engine::Ref<MaskObj> performanceCheckMaskObj;
    Engine::Ref<Engine::SceneObject> objEffSkillCheck;
    float total = 0;  // of the rates of all frames
    float flame = 0;  // frames
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::PerformanceCheck
