#include "battle/flow/Scene.h"

#include "battle/flow/Control.h"
#include "framework/core/scene/Manager.h"

namespace Ivra::Scenes::Battle {

// Not REGISTER_SCENE: `Model` is a namespace here, not the screen's model.
[[maybe_unused]] static const bool isRegistered =
    IVKT::Scene::SceneRegistration<Scene, Control, IVKT::Scene::Absent::Model, IVKT::Scene::Absent::Result>::Add(
        "Ivra.Scenes.Battle");

void Scene::OnInitScene() {
    ZLKIT::Scene::Manager::ClearStack();
    control_->OnInit();
}

void Scene::OnStartScene() {
    enableBack = true;
    control_->OnStart();
}

void Scene::OnStartControl() { control_->StartControl(); }

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

void Scene::OnEndScene() { control_->OnEnd(); }

void Scene::OnOverrideDestroyScene() {
    if (control_) control_->OnOverrideDestroyScene();
}

void Scene::OnBackScene() { control_->OnBackKey(); }

void Scene::OnNextScene(const std::string& sceneId, Engine::Value argument, ZLKIT::Scene::Manager::Finished finished) {
    ChangeSceneTransition(sceneId.empty() ? prevSceneId_ : sceneId, std::move(argument), nullptr, std::move(finished));
}

}  // namespace Ivra::Scenes::Battle
