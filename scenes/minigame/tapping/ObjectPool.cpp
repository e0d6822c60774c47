#include "scenes/minigame/tapping/ObjectPool.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::MiniGame::Tapping {

void RecycleObject::OnFinish() {
    if (pool) pool->Store(*this);
}

void PopEffect::OnEnable() { StartRoutine(Wait()); }

Engine::Routine PopEffect::Wait() {
    co_await Engine::Seconds{duration};
    OnFinish();
}

ObjectPool::ObjectPool(Engine::Transform* parent, Engine::TemplateAsset original, const char* name)
    : root(Engine::SceneObject::Create(name, parent)), original(std::move(original)) {
    root->SetActive(false);
}

Engine::SceneObject* ObjectPool::Get(Engine::Transform* parent) {
    Engine::SceneObject* object = nullptr;
    if (objects.empty()) {
        object = original->Instantiate(root->transform);
        object->GetComponent<RecycleObject>()->pool = this;
    } else {
        object = objects.back();
        objects.pop_back();
    }
    object->transform->SetParent(parent, false);
    return object;
}

void ObjectPool::Store(RecycleObject& used) {
    used.transform->SetParent(root->transform, false);
    objects.emplace_back(used.gameObject);
}

}  // namespace Ivra::Scenes::MiniGame::Tapping

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::Tapping::PopEffect)
