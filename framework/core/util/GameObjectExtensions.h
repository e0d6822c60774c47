#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"

namespace ZLKIT::Common {

// Short ways to ask and arrange scene objects. An object that isn't there is nullptr.
class GameObjectExtensions {
public:
    using GameObject = Engine::SceneObject;
    using GameObjectDelegate = std::function<void(GameObject&)>;

    // The tree
    static bool HasChild(const GameObject& self) { return self.transform->ChildCount() > 0; }
    static bool HasParent(const GameObject& self) { return self.transform->Parent() != nullptr; }
    static bool IsRoot(const GameObject& self) { return !HasParent(self); }
    static GameObject* GetParent(const GameObject& self);
    static GameObject* GetRootObject(const GameObject& self) { return self.transform->Root()->gameObject; }
    // The object keeps its place on screen. Without a parent it becomes a root.
    static void SetParent(GameObject& self, GameObject* parent);
    static void SetParent(GameObject& self, Engine::Transform* parent) { self.transform->SetParent(parent); }
    // "Canvas/Panel/Button"
    static std::string GetHierarchyPath(const GameObject& self);

    static int GetChildCount(const GameObject& self) { return static_cast<int>(self.transform->ChildCount()); }
    static GameObject* GetChildGameObject(const GameObject& self, int index);
    static std::vector<GameObject*> GetChildList(const GameObject& self);
    static std::vector<GameObject*> GetChildren(const GameObject& self) { return GetChildList(self); }
    // Each child is followed by those below it.
    static std::vector<std::string> GetNamesInChildren(const GameObject& self, bool recursively);
    // The object itself comes first.
    static std::vector<GameObject*> GetChildListRecursively(GameObject& self);
    static GameObject* AddEmptyChild(GameObject& self, std::string_view childName);

    // Components
    template <class T>
    static bool HasComponent(const GameObject& self) {
        return self.GetComponent<T>() != nullptr;
    }
    template <class T>
    static T* AddComponentOnce(GameObject& self) {
        T* component = self.GetComponent<T>();
        return component ? component : self.AddComponent<T>();
    }
    static Engine::Component* AddcomponentOnce(GameObject& self, const Engine::ClassInfo& type);
    // On the object itself or the nearest one above. Objects that are themselves switched off are passed over, unless
    // asked for.
    template <class T>
    static T* GetComponentInParent(const GameObject& self, bool includeInactive) {
        for (const Engine::Transform* up = self.transform; up; up = up->Parent()) {
            if (!includeInactive && !up->gameObject->IsActiveSelf()) continue;
            if (T* found = up->gameObject->GetComponent<T>()) return found;
        }
        return nullptr;
    }

    // Placement and layers
    static void ResetLocalTransform(GameObject& self);
    static void SetLayer(GameObject& self, int layer) { self.layer = layer; }
    static void SetLayer(GameObject& self, std::string_view layerName);
    static void SetLayerRecrusively(GameObject& self, int layer);

private:
    // The node first, then the subtree of each child.
    static void DoActionRecrusively(GameObject& node, const GameObjectDelegate& action);
};

}  // namespace ZLKIT::Common
