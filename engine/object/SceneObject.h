#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/Transform.h"

namespace Engine {

struct ClassInfo;

// A thing in the scene: a name, a place (its transform) and the components that make it what it is.
// The engine owns all of them; others hold Refs. New objects are active.
class SceneObject final : public Object {
public:
    // A new empty object below `parent`, or at the top.
    static SceneObject* Create(std::string_view name, Transform* parent = nullptr);
    // A copy of an object with everything below it: the same components with the same field values, links inside the
    // copied tree pointing into the copy. It is named like the original with "(Clone)" behind it.
    static SceneObject* Instantiate(const SceneObject& original, Transform* parent = nullptr);
    // Takes effect at the end of the frame's steps, before the user interface is rebuilt and drawn.
    static void Destroy(Object* objectOrComponent);
    // The same, but its components are gone for everybody at once: they do nothing any more, and Refs to them are
    // empty.
    static void DestroyAtOnce(SceneObject* object);
    // The first active object, top-down, with this name or tag.
    static SceneObject* Find(std::string_view name);
    static SceneObject* FindWithTag(std::string_view tag);
    static std::vector<Transform*>& Roots();

    std::string name;
    std::string tag;
    int layer = 0;  // 0 to 31: what cameras choose by; see Layers
    Transform* const transform;

    bool IsActiveSelf() const { return isActive_; }
    bool IsActive() const { return isActiveInScene_; }
    void SetActive(bool active);

    // Adding runs the component's OnCreate at once when the object is active.
    template <class T>
    T* AddComponent() {
        T* component = new T;
        Adopt(component);
        return component;
    }
    Component* AddComponent(const ClassInfo& componentClass);

    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    template <class T>
    T* GetComponent() const {
        for (const auto& component : components_) {
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    // Own component first, then upwards or (depth first) downwards. Inactive objects are skipped unless asked for.
    template <class T>
    T* GetComponentInParent(bool includeInactive = false) const {
        for (const Transform* up = transform; up; up = up->Parent()) {
            if (!includeInactive && !up->gameObject->isActiveInScene_) continue;
            if (T* found = up->gameObject->GetComponent<T>()) return found;
        }
        return nullptr;
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        T* first = nullptr;
        VisitComponents<T>(includeInactive, [&first](T& found) { return first = &found, false; });
        return first;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<T*> all;
        VisitComponents<T>(includeInactive, [&all](T& found) { return all.push_back(&found), true; });
        return all;
    }

    ~SceneObject() override;

private:
    friend class Transform;
    friend class Component;
    friend class Runtime;
    friend class Template;

    SceneObject(std::string_view name, Transform* parent, bool isActive);
    // Calls visit(component) for own and lower components until it answers false.
    template <class T, class Visit>
    bool VisitComponents(bool includeInactive, const Visit& visit) const {
        if (!includeInactive && !isActiveInScene_) return true;
        for (const auto& component : components_) {
            if (auto* found = dynamic_cast<T*>(component.get()); found && !visit(*found)) return false;
        }
        for (const Transform* child : transform->Children()) {
            if (!child->gameObject->VisitComponents<T>(includeInactive, visit)) return false;
        }
        return true;
    }

    static void ParentChanged(Transform& moved, Transform* from, Transform* to);
    void Adopt(Component* component);
    void RefreshActive();
    static void Wake(Component& component);
    static void Rest(Component& component);
    static void DestroyNow(SceneObject* object);
    static void DestroyNow(Component* component);
    static void EndLife(Component& component);
    void EndLifeBelow();
    static void DeleteTree(SceneObject* object);

    bool isActive_ = true;
    bool isActiveInScene_ = false;
    bool isDestroyRequested_ = false;
    std::unique_ptr<Transform> transformOwner_;
    std::vector<std::unique_ptr<Component>> components_;
};

// The numbered layers that cameras choose by.
class Layers {
public:
    // The layer's number, or -1 when no layer has the name.
    static int Find(std::string_view name);
    static const char* Name(int layer);
};

template <class T>
T* Component::GetComponent() const {
    return gameObject->GetComponent<T>();
}

template <class T>
bool Ref<T>::Link(Object* object) {
    T* target = dynamic_cast<T*>(object);
    if (object && !target) return false;
    *this = Ref(object, target);
    return true;
}

template <class T>
Object* Ref<T>::FindOn(SceneObject& on) {
    if constexpr (std::same_as<T, SceneObject>) {
        return &on;
    } else if constexpr (std::same_as<T, Transform>) {
        return on.transform;
    } else {
        return dynamic_cast<Object*>(on.GetComponent<T>());
    }
}

template <class T>
Object* Ref<T>::AddTo(SceneObject& on) {
    if constexpr (std::same_as<T, SceneObject> || std::same_as<T, Transform>) {
        return FindOn(on);
    } else if constexpr (std::is_base_of_v<Component, T> && std::is_default_constructible_v<T>) {
        return on.AddComponent<T>();
    } else {
        return nullptr;
    }
}

}  // namespace Engine
