/*
 * Starts scene changes and ties a scene's objects to its lifetime. The four ChangeSceneTransition
 * calls go through Change, which fills a backable attribute and hands it to the scene manager;
 * they differ in the two animation flags. OnCreateScene claims the view group, then makes and
 * wires the Control's object, and OnDestroyScene undoes this, views first.
 */
#include "framework/ui/scene/ProjectScene.h"

#include "framework/ui/factory/Manager.h"

namespace IVKT::Scene {

using ZLKIT::Scene::Attribute;
using ZLKIT::Scene::ITransition;
using ZLKIT::Scene::Manager;

namespace {

void Change(const std::string& sceneId, Engine::Value arg, Engine::Ref<ITransition> transition,
            Manager::Finished finished, bool unload, bool currentEndAnim, bool nextStartAnim) {
    auto attribute = Attribute::Backable();
    attribute->arg = std::move(arg);
    attribute->transition = transition;  // nothing means the application's fade
    attribute->unload = unload;
    attribute->currentEndAnim = currentEndAnim;
    attribute->nextStartAnim = nextStartAnim;
    Manager::ChangeSceneAttribute(sceneId, attribute, std::move(finished));
}

}  // namespace

void SceneBase::ChangeSceneTransition(const std::string& sceneId, Engine::Value arg,
                                      Engine::Ref<ITransition> transition, Manager::Finished finished, bool unload) {
    Change(sceneId, std::move(arg), transition, std::move(finished), unload, true, true);
}

void SceneBase::ChangeSceneTransition_NoFade(const std::string& sceneId, Engine::Value arg,
                                             Engine::Ref<ITransition> transition, Manager::Finished finished,
                                             bool unload) {
    Change(sceneId, std::move(arg), transition, std::move(finished), unload, false, false);
}

void SceneBase::ChangeSceneTransition_FadeLoad(const std::string& sceneId, Engine::Value arg,
                                               Engine::Ref<ITransition> transition, Manager::Finished finished,
                                               bool unload) {
    Change(sceneId, std::move(arg), transition, std::move(finished), unload, false, true);
}

void SceneBase::ChangeSceneTransition_FadeEnd(const std::string& sceneId, Engine::Value arg,
                                              Engine::Ref<ITransition> transition, Manager::Finished finished,
                                              bool unload) {
    // For another id the transition, callback and unload flag passed in aren't used: the change
    // goes out with the application's fade, no callback and unload set.
    if (sceneId == "Connection") {
        Change(sceneId, std::move(arg), transition, std::move(finished), unload, true, false);
    } else {
        Change(sceneId, std::move(arg), nullptr, {}, true, true, true);
    }
}

void SceneBase::OnCreateScene(const std::string& nameSpace, const std::string& id, Engine::Transform* trs) {
    sceneId_ = id;
    // Ownership has to be claimed before the Control wakes, or views it makes on waking would not
    // be counted as this instance's when another scene with the same id is open.
    ZLKIT::GUI::Manager::AddOwner(id, this);
    Engine::SceneObject* object = Engine::SceneObject::Create(id, trs);
    controlObj = object;
    // Wiring switches the object off, adds the Control and sets the fields; only the SetActive
    // below lets it run. It calls shared_from_this, so a shared_ptr must already hold the scene.
    wire_(*this, *object);
    object->SetActive(true);
}

void SceneBase::OnDestroyScene() {
    ZLKIT::GUI::Manager::ClearOwner(this);
    // Runs while the Control's object still exists, and also when none was made.
    OnOverrideDestroyScene();
    if (!controlObj) return;
    // Whatever still comes for the Control finds neither it nor its views.
    Engine::SceneObject::DestroyAtOnce(controlObj);
    controlObj = nullptr;
}

}  // namespace IVKT::Scene
