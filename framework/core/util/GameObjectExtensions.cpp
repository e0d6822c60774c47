/*
 * Reads and arranges the tree of scene objects, whose links lie in their transforms: each method
 * goes from object to transform, follows parent or children, and comes back through gameObject.
 * Work on whole subtrees goes through one recursive walk that is given an action, so names, object
 * lists and layers come in the same order.
 */
#include "framework/core/util/GameObjectExtensions.h"

#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/util/TransformExtensions.h"

namespace ZLKIT::Common {

using Engine::SceneObject;

SceneObject* GameObjectExtensions::GetParent(const SceneObject& self) {
    const Engine::Transform* parent = self.transform->Parent();
    return parent ? parent->gameObject : nullptr;
}

void GameObjectExtensions::SetParent(SceneObject& self, SceneObject* parent) {
    self.transform->SetParent(parent ? parent->transform : nullptr);
}

std::string GameObjectExtensions::GetHierarchyPath(const SceneObject& self) {
    std::string path = self.name;
    // Climbs to the root and puts each name in front: "Button", then "Panel/Button", then
    // "Canvas/Panel/Button".
    for (const Engine::Transform* up = self.transform->Parent(); up; up = up->Parent()) {
        path.insert(0, up->gameObject->name + "/");
    }
    return path;
}

SceneObject* GameObjectExtensions::GetChildGameObject(const SceneObject& self, int index) {
    // The check must come before the cast, which would turn -1 into a huge index.
    if (index < 0 || index >= GetChildCount(self)) return nullptr;
    return self.transform->Child(static_cast<size_t>(index))->gameObject;
}

std::vector<SceneObject*> GameObjectExtensions::GetChildList(const SceneObject& self) {
    std::vector<SceneObject*> children;
    for (const Engine::Transform* child : self.transform->Children()) children.push_back(child->gameObject);
    return children;
}

std::vector<std::string> GameObjectExtensions::GetNamesInChildren(const SceneObject& self, bool recursively) {
    std::vector<std::string> names;
    for (SceneObject* child : GetChildList(self)) {
        if (recursively) {
            // The walk starts at each child, so the object's own name stays out. With children A
            // and C, and B below A, this gives A, B, C; without recursion, A, C.
            DoActionRecrusively(*child, [&names](const SceneObject& node) { names.push_back(node.name); });
        } else {
            names.push_back(child->name);
        }
    }
    return names;
}

std::vector<SceneObject*> GameObjectExtensions::GetChildListRecursively(SceneObject& self) {
    std::vector<SceneObject*> all;
    DoActionRecrusively(self, [&all](SceneObject& node) { all.push_back(&node); });
    return all;
}

SceneObject* GameObjectExtensions::AddEmptyChild(SceneObject& self, std::string_view childName) {
    return SceneObject::Create(childName, self.transform);
}

Engine::Component* GameObjectExtensions::AddcomponentOnce(SceneObject& self, const Engine::ClassInfo& type) {
    for (const auto& component : self.Components()) {
        // Compares the identity of the class info, so a component registered under another class
        // doesn't count, and a new one is added.
        if (Engine::ClassRegistry::Of(*component) == &type) return component.get();
    }
    return self.AddComponent(type);
}

void GameObjectExtensions::ResetLocalTransform(SceneObject& self) {
    TransformExtensions::ResetLocalTransform(*self.transform);
}

void GameObjectExtensions::SetLayer(SceneObject& self, std::string_view layerName) {
    const int layer = Engine::Layers::Find(layerName);
    // An unknown name is logged and the object keeps its old layer; the overload that takes a
    // number stores it unchecked.
    if (layer < 0) {
        Engine::Log::Fault("there is no layer named " + std::string(layerName), &self);
        return;
    }
    self.layer = layer;
}

void GameObjectExtensions::SetLayerRecrusively(SceneObject& self, int layer) {
    DoActionRecrusively(self, [layer](SceneObject& node) { node.layer = layer; });
}

void GameObjectExtensions::DoActionRecrusively(SceneObject& node, const GameObjectDelegate& action) {
    action(node);
    // None of the actions given here adds or removes children, so the list holds still while it is
    // walked. The recursion goes as deep as the tree.
    for (const Engine::Transform* child : node.transform->Children()) DoActionRecrusively(*child->gameObject, action);
}

}  // namespace ZLKIT::Common
