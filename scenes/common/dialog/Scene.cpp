#include "scenes/common/dialog/Scene.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Dialog {

void Scene::OnInitScene() { control_->OnInit(); }
void Scene::OnStartScene() { control_->OnStart(); }

void Scene::OnStartControl() {
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

void Scene::OnEndScene() { control_->OnEnd(); }

// As with its buttons, nothing more happens once the panel goes out.
void Scene::OnBackScene() {
    if (control_->view_ && control_->view_->IsOpen()) control_->OnBack();
}

void Scene::OnOverrideDestroyScene() { control_->OnOverrideDestroy(); }
void Scene::CloseScene() { control_->OnClickClose(); }

void Scene::OnNextScene(const std::string& sceneId, Engine::Value args) {
    if (sceneId.empty()) {
        ZLKIT::Scene::Manager::BackSceneResultNothing();
    } else {
        ChangeSceneTransition(sceneId, std::move(args), nullptr, {}, true);
    }
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->Initialize(*argument);
}

}  // namespace Ivra::Scenes::Common::Dialog

REGISTER_SCENE(Ivra::Scenes::Common::Dialog)
