#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonAnimation.h"

// The scene "Common.DummyScene" stands in for a screen that isn't available: it has a button back to where the player
// came from.
namespace Ivra::Scenes::Common::DummyScene {

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickBackScene;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnBackScene;
    RECORD(View, btnBackScene)

    static View* Create(const std::string& sceneId);

private:
    static inline Engine::Ref<View> instance;
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Wait, Term)

    std::shared_ptr<Scene> scene_;

    void OnStart();
    void StartControl();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void OnClickBackScene();
    void Term_Init();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
    std::string nextScene_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    struct Args : Engine::Boxed {};

    Engine::Ref<Control> control_;
    std::string prevSceneId_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { control_->StartControl(); }

    using SceneBase::OnNextScene;
    void OnNextScene(const std::string& sceneId);

    void ReceiveArgumentNothing(const std::string& prevSceneId) override { prevSceneId_ = prevSceneId; }

protected:
    // Whatever the argument is, only the scene that gave it counts.
    void DeliverArgument(const ZLKIT::Scene::SceneID& previous, const Engine::Value&) override {
        prevSceneId_ = previous.name;
    }

private:
    std::shared_ptr<Args> args_ = std::make_shared<Args>();
};

}  // namespace Ivra::Scenes::Common::DummyScene
