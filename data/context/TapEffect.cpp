/*
 * Shows a small effect where a finger comes down. The manager keeps a ring of copies of one
 * original, moves the next copy to the touch and calls its Play, which restarts particles or shows
 * an object for a moment. Changing the type throws the ring away and builds another; while it is
 * empty, touches do nothing.
 */
#include "data/context/TapEffect.h"

#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra {

namespace {

constexpr float kDistance = 10;  // of an effect's place from the camera; it is moved to the depth 0 afterwards

}  // namespace

void TapEffectParticle::OnCreate() {
    for (auto* system : gameObject->GetComponentsInChildren<Engine::ParticleSystem>(true))
        particles.emplace_back(system);
}

// A copy may still be playing from its last turn, so each system is stopped first. Systems
// destroyed since OnCreate are skipped.
void TapEffectParticle::Play() {
    for (const auto& system : particles) {
        if (!system) continue;
        system->Stop();
        system->Play();
    }
}

void TapEffectGui::OnCreate() {
    if (activateRoot) activateRoot->SetActive(false);
}

void TapEffectGui::Play() {
    if (!activateRoot) return;
    // Without this the former Hide would cut the new showing short: with 0.3 seconds and a second
    // tap after 0.2, the object would vanish 0.1 seconds later.
    excuting.Stop();
    activateRoot->SetActive(false);  // so that its animation begins anew
    activateRoot->SetActive(true);
    excuting = StartRoutine(Hide(activateRoot, duration));
}

// Static and given copies, so it needs nothing of the component during the pause; the object
// itself may be gone by then.
Engine::Routine TapEffectGui::Hide(Engine::Ref<Engine::SceneObject> shown, float duration) {
    co_await Engine::Seconds{duration};
    if (shown) shown->SetActive(false);
}

void TapEffectManager::ChangeTapEffect(Type type) {
    if (type == crntType) return;
    crntType = type;
    for (const auto& effect : tapEffects) {
        if (effect) Engine::SceneObject::Destroy(effect->gameObject);
    }
    tapEffects.clear();
    // The index must stay below the ring's size, so it starts over with the new ring.
    curEffectId = 0;
    const Engine::SceneObject* original = type == Type::Sparkle ? sparkleTapEffect : baseTapEffect;
    if (type == Type::None || !original) return;
    for (int32_t i = 0; i < tapEffectNum; ++i) {
        Engine::SceneObject* copy = Engine::SceneObject::Instantiate(*original, target);
        // The originals sleep, so their copies have to be woken.
        copy->SetActive(true);
        tapEffects.emplace_back(copy->GetComponent<TapEffect>());
    }
}

// Looks at the first touch alone, and only in the frame in which it begins.
void TapEffectManager::OnFrame() {
    const auto& touches = Engine::Input::Touches();
    if (tapEffects.empty() || !cam || touches.empty() || touches[0].phase != Engine::Touch::Phase::Began) return;
    const Engine::Vector2 finger = touches[0].position;
    Engine::Vector3 place = cam->ScreenToWorld({finger.x, finger.y, kDistance});
    place.z = 0;
    if (TapEffect* effect = tapEffects[curEffectId]) {
        effect->transform->SetPosition(place);
        effect->Play();
    }
    // Moves on even if this copy is gone. Four copies go 0, 1, 2, 3, 0, so an effect is cut off by
    // the fourth tap after its own at the earliest.
    curEffectId = (curEffectId + 1) % tapEffects.size();
}

}  // namespace Ivra

REGISTER_COMPONENT(Ivra::TapEffectParticle)
REGISTER_COMPONENT(Ivra::TapEffectGui)
REGISTER_COMPONENT(Ivra::TapEffectManager)
