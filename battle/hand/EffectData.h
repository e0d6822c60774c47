#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/object/Component.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Util {
class ParticleDestructor;
}

namespace Ivra::Scenes::Battle {

class EffectEventReceiver;

// Sits on every effect of the battle and tells its caller when the effect hits and when it is over, however the effect
// shows that: by the events of its animation, by its animation's length alone, or by its particles.
//
//   effect->StartRoutine(effect->DispEffectWaitControl(EffectData::AttackDirection::PlayerToEnemy, onHit, onEnd, 3));
class EffectData : public Engine::Component {
public:
    enum class AttackDirection : int32_t { PlayerToEnemy, EnemyToPlayer };
    // What was hit is never named so far: it gets nullptr.
    using Hit = std::function<void(Engine::SceneObject*)>;
    using End = std::function<void()>;

    // Ends when the effect has. `onHitFunc` may come up to `damageCount` times, `onEndFunc` once.
    Engine::Routine DispEffectWaitControl(AttackDirection direction, Hit onHitFunc, End onEndFunc, int32_t damageCount);
    // Those of the object first, then all below it, inactive ones included.
    std::vector<Engine::ParticleSystem*> GetParticles() const;
    // Seconds until the last one has sent its particles; 0 without any.
    float GetParticleDuration() const;

    Battle::EffectEventReceiver* EffectEventReceiver() const { return effectEventReceiver; }
    // An effect that follows this one, at the same place.
    void OnEffectAnimNext(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect);

    RECORD(EffectData)

protected:
    void OnCreate() override;

private:
    static Engine::Routine WaitForEnd(Engine::Ref<EffectData> effect);
    void EndAnimation();
    void OnManagedAnimEnd();
    void OnAnimEvent();
    void OnEffectAnimHit(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect);
    void OnEffectAnimSub(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect);
    Engine::Routine DestroySoon();

    Engine::Ref<Battle::EffectEventReceiver> effectEventReceiver;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::Animator> animator;  // none when it reports nothing
    Engine::Ref<Util::ParticleDestructor> particleDestructor;
    bool isEffectAnimEnd = false;
    AttackDirection attackDirection = AttackDirection::PlayerToEnemy;
    std::deque<Hit> onHitCallback;
    std::deque<End> onEndCallback;
};

}  // namespace Ivra::Scenes::Battle
