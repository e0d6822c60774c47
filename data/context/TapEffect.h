#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/object/Component.h"
#include "framework/core/state/Singleton.h"

namespace Ivra {

// Something small that shows where a finger came down.
class TapEffect : public Engine::Component {
public:
    virtual void Play() = 0;
};

// Plays all particles below its object.
class TapEffectParticle : public TapEffect {
public:
    void Play() override;

protected:
    void OnCreate() override;

private:
    std::vector<Engine::Ref<Engine::ParticleSystem>> particles;
};

// Shows an object, with whatever it plays by itself, for a moment.
class TapEffectGui : public TapEffect {
public:
    float duration = 0.3f;  // seconds
    Engine::Ref<Engine::SceneObject> activateRoot;
    RECORD(TapEffectGui, duration, activateRoot)

    void Play() override;

protected:
    void OnCreate() override;

private:
    static Engine::Routine Hide(Engine::Ref<Engine::SceneObject> shown, float duration);

    Engine::RoutineHandle excuting;
};

// Plays an effect wherever a finger comes down, whatever lies there. A few effects take turns.
class TapEffectManager : public ZLKIT::Common::Singleton<TapEffectManager> {
public:
    enum class Type { None, Basic, Sparkle };

    Engine::Ref<Engine::SceneObject> baseTapEffect, sparkleTapEffect;  // originals, which sleep
    Engine::Ref<Engine::Transform> target;                             // the effects lie below it
    Engine::Ref<Engine::Camera> cam;
    int32_t tapEffectNum = 4;
    RECORD(TapEffectManager, baseTapEffect, sparkleTapEffect, target, cam, tapEffectNum)

    void ChangeTapEffect(Type type);

protected:
    void OnFirstFrame() override { ChangeTapEffect(Type::Basic); }
    void OnFrame() override;

private:
    std::vector<Engine::Ref<TapEffect>> tapEffects;
    size_t curEffectId = 0;
    Type crntType = Type::None;
};

}  // namespace Ivra
