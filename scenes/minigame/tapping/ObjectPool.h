#pragma once

#include <vector>

#include "engine/assets/Template.h"

namespace Ivra::Scenes::MiniGame::Tapping {

class ObjectPool;

// Something short-lived that is used again.
class RecycleObject : public Engine::Component {
public:
    ObjectPool* pool = nullptr;  // outlives its objects
    void OnFinish();
};

// An effect that goes after a while.
class PopEffect : public RecycleObject {
public:
    float duration = 1;  // seconds
    RECORD(PopEffect, duration)

protected:
    void OnEnable() override;

private:
    Engine::Routine Wait();
};

// Keeps what is not seen at present below a sleeping object.
class ObjectPool {
public:
    ObjectPool(Engine::Transform* parent, Engine::TemplateAsset original, const char* name);

    Engine::SceneObject* Get(Engine::Transform* parent);
    void Store(RecycleObject& used);

private:
    Engine::Ref<Engine::SceneObject> root;
    std::vector<Engine::Ref<Engine::SceneObject>> objects;
    Engine::TemplateAsset original;
};

}  // namespace Ivra::Scenes::MiniGame::Tapping
