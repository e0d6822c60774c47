#pragma once

#include <memory>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/common/connect/ConnectBase.h"

// The scene "Template" is empty: new screens begin as a copy of it.
namespace Ivra::Scenes::Template {

class Scene;

class Connect : public IVKT::Scene::ConnectBase {
public:
    void RequestUrl() {}
};

class View : public IVKT::Scene::ViewBase {
public:
    RECORD(View)
};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Init, Wait, Term)

    std::shared_ptr<Scene> scene_;

    void OnStart() {}
    void StartControl() {}
    void StopControl() {}
    void OnEnd() {}
};

class Scene : public IVKT::Scene::SceneBase {
public:
    MEMBER_ENUM(State, None, Init, Wait, Term)
    struct Args : Engine::Boxed {};

    Engine::Ref<Control> control_;

    // What may hold the scene back while it is being prepared; see addProgress.
    const uint32_t Progress_Connect = calcHash("connect"), Progress_Ab = calcHash("ab");

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { control_->StartControl(); }
    void OnStopControl() override { control_->StopControl(); }
    void OnEndScene() override { control_->OnEnd(); }

    RECEIVES_ARGUMENTS(Args)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Args> args) {}
};

}  // namespace Ivra::Scenes::Template
