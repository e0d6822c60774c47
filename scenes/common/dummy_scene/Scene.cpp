#include "scenes/common/dummy_scene/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common::DummyScene {

View* View::Create(const std::string& sceneId) {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/dummy_scene", nullptr, sceneId);
    if (!instance) return nullptr;
    instance->btnBackScene->onClick = [view = instance.Get()] {
        if (const auto callback = view->onClickBackScene) callback();
    };
    return instance;
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() { view_ = View::Create(scene_->sceneId.name); }

void Control::StartControl() {
    view_->onClickBackScene = [this] { OnClickBackScene(); };
}

void Control::OnClickBackScene() {
    nextScene_.clear();
    mode_->set(State::Term);
}

void Control::Term_Init() {
    mode_->set(State::None);
    ZLKIT::Scene::Manager::BackSceneResultNothing();
    scene_->OnNextScene(nextScene_);
}

void Scene::OnNextScene(const std::string& sceneId) {
    ZLKIT::Scene::Manager::ChangeSceneNoReturn(sceneId.empty() ? prevSceneId_ : sceneId, args_);
}

}  // namespace Ivra::Scenes::Common::DummyScene

REGISTER_COMPONENT(Ivra::Scenes::Common::DummyScene::View)
VIEW_TEMPLATE("Prefabs/_Common/dummy_scene", Ivra::Scenes::Common::DummyScene::View)
REGISTER_SCENE(Ivra::Scenes::Common::DummyScene)
