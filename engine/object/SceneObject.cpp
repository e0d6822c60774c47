/*
 * Builds the tree of scene objects, runs their components' hooks and takes both down again.
 * Whether an object is active in the scene depends on its own flag and its parent's state;
 * RefreshActive passes changes down the tree and calls Wake or Rest for the components. Destroy
 * only queues a request with the Runtime, while DestroyNow runs the last hooks, empties the Refs
 * and deletes. The Runtime also holds the list of created components and their routines.
 */
#include "engine/object/SceneObject.h"

#include <array>
#include <unordered_map>
#include <utility>

#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

SceneObject::SceneObject(std::string_view name, Transform* parent, bool isActive)
    : name(name), transform(new Transform), isActive_(isActive), transformOwner_(transform) {
    transform->gameObject = this;
    ++Runtime::Instance().objectCount_;
    if (parent) {
        layer = parent->gameObject->layer;
        transform->parent_ = parent;
        parent->children_.push_back(transform);
    } else {
        Roots().push_back(transform);
    }
    // Stored rather than asked up the tree each time, so each change has to go through
    // RefreshActive. An active child of an inactive parent gets false.
    isActiveInScene_ = isActive && (!parent || parent->gameObject->isActiveInScene_);
}

SceneObject::~SceneObject() { --Runtime::Instance().objectCount_; }

SceneObject* SceneObject::Create(std::string_view name, Transform* parent) {
    return new SceneObject(name, parent, true);
}

std::vector<Transform*>& SceneObject::Roots() {
    // The list is never deleted, so it can still be used while static objects are being destroyed.
    static auto* roots = new std::vector<Transform*>;
    return *roots;
}

void SceneObject::ParentChanged(Transform& moved, Transform* from, Transform* to) {
    // Only the roots are kept here; a move from one parent to another leaves them as they are.
    if (!from) std::erase(Roots(), &moved);
    if (!to) Roots().push_back(&moved);
}

namespace {

template <class Fits>
SceneObject* FindBelow(const std::vector<Transform*>& transforms, const Fits& fits) {
    // Goes depth first: an object is found before its children, and those before its next sibling.
    // An inactive object hides all that is below it.
    for (const Transform* transform : transforms) {
        if (!transform->gameObject->IsActive()) continue;
        if (fits(*transform->gameObject)) return transform->gameObject;
        if (SceneObject* found = FindBelow(transform->Children(), fits)) return found;
    }
    return nullptr;
}

}  // namespace

SceneObject* SceneObject::Find(std::string_view name) {
    return FindBelow(Roots(), [name](const SceneObject& object) { return object.name == name; });
}

SceneObject* SceneObject::FindWithTag(std::string_view tag) {
    return FindBelow(Roots(), [tag](const SceneObject& object) { return object.tag == tag; });
}

Component* SceneObject::AddComponent(const ClassInfo& componentClass) {
    if (!componentClass.makeComponent) return nullptr;
    Component* component = componentClass.makeComponent();
    Adopt(component);
    return component;
}

void SceneObject::Adopt(Component* component) {
    // Both pointers must be set before Wake, because the hooks may use them. On an inactive object
    // the hooks wait until RefreshActive wakes it.
    component->gameObject = this;
    component->transform = transform;
    components_.emplace_back(component);
    if (isActiveInScene_) Wake(*component);
}

void SceneObject::Wake(Component& component) {
    // OnCreate comes once in a component's life, even when the component is switched off. The flag
    // is set first, so that a hook leading back here does not repeat it.
    if (!component.isCreated_) {
        component.isCreated_ = true;
        Runtime::Instance().components_.push_back(&component);
        component.OnCreate();
    }
    // Checked after OnCreate, which may have switched off the component or its object, or switched
    // the component off and on again and so already caused OnEnable.
    if (!component.isEnabled_ || component.isRunning_ || !component.gameObject->isActiveInScene_) return;
    component.isRunning_ = true;
    component.OnEnable();
}

void SceneObject::Rest(Component& component) {
    if (!component.isRunning_) return;
    // Cleared before the hook, so that a hook leading back here does not get a second OnDisable.
    component.isRunning_ = false;
    component.OnDisable();
}

void SceneObject::SetActive(bool active) {
    if (active == isActive_) return;
    isActive_ = active;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    const Transform* parent = transform->Parent();
    const bool active = isActive_ && (!parent || parent->gameObject->isActiveInScene_);
    // With no change here, nothing below can change either, so the walk ends.
    if (active == isActiveInScene_) return;
    // Set before the hooks. If one of them switches the object back, that inner call does its own
    // full pass, and the loop here stops at the changed state.
    isActiveInScene_ = active;
    // By index: hooks may add components and children.
    for (size_t i = 0; i < components_.size() && isActiveInScene_ == active; ++i) {
        Component& component = *components_[i];
        if (active) {
            Wake(component);
        } else {
            Rest(component);
            // Also for components that were switched off: SetEnabled alone does not stop their
            // routines.
            Runtime::Instance().StopRoutines(&component);
        }
    }
    for (size_t i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->gameObject->RefreshActive();
}

void SceneObject::Destroy(Object* object) {
    if (!object) return;
    if (auto* whole = dynamic_cast<SceneObject*>(object)) {
        // A repeated request is dropped, so an object is queued once.
        if (whole->isDestroyRequested_) return;
        whole->isDestroyRequested_ = true;
    } else if (auto* component = dynamic_cast<Component*>(object)) {
        if (component->isDestroyRequested_) return;
        component->isDestroyRequested_ = true;
    } else {
        Log::Error("Only scene objects and components can be destroyed");
        return;
    }
    Runtime::Instance().destroyRequests_.emplace_back(object);
}

// What runs just now may be one of their functions, so they are deleted later.
void SceneObject::DestroyAtOnce(SceneObject* object) {
    object->SetActive(false);
    // OnDestroy runs now for the object's own components; for those further down it waits until
    // DestroyNow. EndLife clears isCreated_, so it is not called twice.
    for (size_t i = 0; i < object->components_.size(); ++i) EndLife(*object->components_[i]);
    Destroy(object);
}

void SceneObject::DestroyNow(SceneObject* object) {
    object->SetActive(false);
    object->EndLifeBelow();
    Transform* parent = object->transform->Parent();
    // Only the top has to be taken out of a list; all below is deleted along with it.
    std::erase(parent ? parent->children_ : Roots(), object->transform);
    DeleteTree(object);
}

void SceneObject::DestroyNow(Component* component) {
    Rest(*component);
    EndLife(*component);
    std::erase_if(component->gameObject->components_,
                  [component](const auto& owned) { return owned.get() == component; });
}

void SceneObject::EndLife(Component& component) {
    Runtime::Instance().StopRoutines(&component);
    // A component whose object was never active had no OnCreate and gets no OnDestroy either.
    if (std::exchange(component.isCreated_, false)) {
        component.OnDestroy();
        auto& running = Runtime::Instance().components_;
        // Leaves a hole instead of erasing, so that the other entries keep their places for a loop
        // that is going over the list.
        std::replace(running.begin(), running.end(), &component, static_cast<Component*>(nullptr));
        Runtime::Instance().hasHoles_ = true;
    }
    component.EndLife();
}

// Everything below sees itself and its neighbours alive while its OnDestroy runs; only then do the Refs empty.
void SceneObject::EndLifeBelow() {
    for (size_t i = 0; i < components_.size(); ++i) EndLife(*components_[i]);
    for (size_t i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->gameObject->EndLifeBelow();
    transform->EndLife();
    Object::EndLife();
}

void SceneObject::DeleteTree(SceneObject* object) {
    for (Transform* child : object->transform->Children()) DeleteTree(child->gameObject);
    delete object;
}

void Component::SetEnabled(bool enabled) {
    if (enabled == isEnabled_) return;
    isEnabled_ = enabled;
    // On an inactive object only the flag changes; Wake looks at it when the object becomes
    // active.
    if (!gameObject || !gameObject->IsActive()) return;
    if (enabled) {
        SceneObject::Wake(*this);
    } else {
        SceneObject::Rest(*this);
    }
}

bool Component::IsActive() const { return isEnabled_ && gameObject && gameObject->IsActive(); }

RoutineHandle Component::StartRoutine(Routine routine) {
    return Runtime::Instance().Run(this, std::move(routine), nullptr);
}

RoutineHandle Component::StartRoutine(std::function<Routine()> makeRoutine) {
    return Runtime::Instance().Run(this, {}, std::move(makeRoutine));
}

void Component::StopAllRoutines() { Runtime::Instance().StopRoutines(this); }

int Layers::Find(std::string_view name) {
    // Layers without a name answer "", so an empty name would otherwise match the first of them,
    // layer 11.
    if (name.empty()) return -1;
    for (int layer = 0; layer < 32; ++layer) {
        if (name == Name(layer)) return layer;
    }
    return -1;
}

const char* Layers::Name(int layer) {
    // Numbers are stored nowhere; templates and code use the names.
    static constexpr std::array<const char*, 32> names = {
        "Default", "TransparentFX", "IgnoreRaycast", "Fade",   "Water", "UI",
        "Stage",   "Model",         "Effect",        "System", "Map"};
    // The array has 32 places but fewer names; the rest are null and read as "". "Map" is layer
    // 10.
    return layer >= 0 && layer < 32 && names[layer] ? names[layer] : "";
}

}  // namespace Engine
