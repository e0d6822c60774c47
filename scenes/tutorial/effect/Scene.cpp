#include "scenes/tutorial/effect/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Tutorial::Effect {

View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/open_cloud", nullptr, "Tutorial");
    if (!instance) return nullptr;
    instance->animationEvent->onEvent = [self = instance](int32_t param) {
        const auto callback = self && param == 0 ? self->onCloseEvent : nullptr;
        if (callback) callback();
    };
    return instance;
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    view_->onCloseEvent = [] { ZLKIT::Scene::Manager::BackSceneResultNothing(); };
    view_->StartAnimation();
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

void Scene::OnOverrideDestroyScene() {
    if (callback_) callback_();
    control_->OnOverrideDestroy();
}

}  // namespace Ivra::Scenes::Tutorial::Effect

REGISTER_COMPONENT(Ivra::Scenes::Tutorial::Effect::View)
VIEW_TEMPLATE("Prefabs/Map/open_cloud", Ivra::Scenes::Tutorial::Effect::View)
REGISTER_SCENE(Ivra::Scenes::Tutorial::Effect)
