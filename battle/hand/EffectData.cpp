#include "battle/hand/EffectData.h"

#include <algorithm>

#include "battle/flow/GameManager.h"
#include "battle/view/EffectEventReceiver.h"
#include "battle/view/EffectManager.h"
#include "engine/object/ClassRegistry.h"
#include "widgets/Destructors.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::EffectData)

namespace Ivra::Scenes::Battle {

namespace {

// Effects made for one side of the field are turned and shrunk for the other; their names tell which they are.
Engine::Vector3 ScaleFor(const std::string& name, EffectData::AttackDirection direction) {
    constexpr float Small = 0.6f;
    if (direction == EffectData::AttackDirection::PlayerToEnemy) return {1, 1, 1};
    if (name.find("_act_") != std::string::npos) return {Small, -Small, 1};
    if (name.find("_sgl_") != std::string::npos) return {Small, Small, 1};
    return {1, 1, 1};
}

// The callback may destroy the queue's owner.
template <class Callback, class... Args>
void CallNext(std::deque<Callback>& queue, Args... args) {
    if (queue.empty()) return;
    const Callback next = std::move(queue.front());
    queue.pop_front();
    next(args...);
}

// An effect that nobody waits for.
void Play(const Engine::Vector3& position, const Engine::TemplateAsset& effect, const Engine::Vector3& scale) {
    const GameManager* game = GameManager::Instance();
    if (!effect || !game) return;
    Engine::SceneObject* made = game->effectManager->Start(effect, nullptr);
    made->transform->SetPosition(position);
    made->transform->SetLocalScale(scale);
}

}  // namespace

void EffectData::OnCreate() {
    animator = gameObject->GetComponentInChildren<Engine::Animator>(true);
    if (animator && !animator->HasStates()) animator = nullptr;
    if (animator) {
        effectEventReceiver = animator->GetComponent<Battle::EffectEventReceiver>();
        if (!effectEventReceiver) eventReceiver = GetComponent<IVKT::Animation::EventReceiver>();
    }
    particleDestructor = GetComponent<Util::ParticleDestructor>();
    if (!particleDestructor && !GetParticles().empty())
        particleDestructor = gameObject->AddComponent<Util::ParticleDestructor>();
}

Engine::Routine EffectData::DispEffectWaitControl(AttackDirection direction, Hit onHitFunc, End onEndFunc,
                                                  int32_t damageCount) {
    attackDirection = direction;
    if (onHitFunc) onHitCallback.insert(onHitCallback.end(), std::max(damageCount, 0), onHitFunc);
    if (onEndFunc) onEndCallback.push_back(std::move(onEndFunc));
    isEffectAnimEnd = false;
    if (effectEventReceiver) {
        effectEventReceiver->onEnd = [this](auto*) { OnManagedAnimEnd(); };
        effectEventReceiver->onHitEffect = [this](auto* from, const auto& effect) { OnEffectAnimHit(from, effect); };
        effectEventReceiver->onStartSubEffect = [this](auto* from, const auto& effect) {
            OnEffectAnimSub(from, effect);
        };
    } else if (eventReceiver) {
        eventReceiver->onEvent = [this](int32_t) { OnAnimEvent(); };
    }
    if (particleDestructor) particleDestructor->SetEnabled(false);
    if (direction == AttackDirection::EnemyToPlayer) transform->SetLocalScale(ScaleFor(gameObject->name, direction));
    return WaitForEnd(this);
}

// The effect may be gone before its caller has heard of its end.
Engine::Routine EffectData::WaitForEnd(Engine::Ref<EffectData> effect) {
    if (effect->effectEventReceiver || effect->eventReceiver) {
        // An animation that has run out without a word won't say anything any more.
        int framesAtRest = 0;
        while (effect && !effect->isEffectAnimEnd && framesAtRest < 3) {
            co_await Engine::NextFrame{};
            const bool isAtRest = effect && effect->animator && effect->animator->NormalisedTime() >= 1;
            framesAtRest = isAtRest ? framesAtRest + 1 : 0;
        }
        if (effect && !effect->isEffectAnimEnd) effect->EndAnimation();
    } else if (effect->animator) {
        co_await Engine::NextFrame{};  // it begins to play
        if (effect) co_await Engine::Seconds{effect->animator->CurrentLength()};
        if (effect) effect->OnAnimEvent();
    } else {
        CallNext(effect->onHitCallback, nullptr);
        if (effect) co_await Engine::Seconds{effect->GetParticleDuration()};
        if (effect) CallNext(effect->onEndCallback);
    }
    if (!effect || effect->effectEventReceiver) co_return;
    if (effect->particleDestructor) {
        effect->particleDestructor->SetEnabled(true);
    } else {
        Engine::SceneObject::Destroy(effect->gameObject);  // without particles nobody else would
    }
}

void EffectData::EndAnimation() {
    if (effectEventReceiver) {
        OnManagedAnimEnd();
    } else {
        OnAnimEvent();
    }
}

void EffectData::OnManagedAnimEnd() {
    isEffectAnimEnd = true;
    if (particleDestructor) particleDestructor->SetEnabled(false);
    particleDestructor = nullptr;
    CallNext(onEndCallback);
    StartRoutine(DestroySoon());
}

Engine::Routine EffectData::DestroySoon() {
    co_await Engine::Seconds{0.1f};
    Engine::SceneObject::Destroy(gameObject);
}

void EffectData::OnAnimEvent() {
    isEffectAnimEnd = true;
    CallNext(onHitCallback, nullptr);
    CallNext(onEndCallback);
}

void EffectData::OnEffectAnimHit(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect) {
    CallNext(onHitCallback, nullptr);
    OnEffectAnimSub(receiver, effect);
}

void EffectData::OnEffectAnimSub(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect) {
    if (effect) Play(receiver->transform->Position(), effect, ScaleFor(effect->Name(), attackDirection));
}

void EffectData::OnEffectAnimNext(Battle::EffectEventReceiver* receiver, const Engine::TemplateAsset& effect) {
    Play(receiver->transform->Position(), effect, {1, 1, 1});
}

std::vector<Engine::ParticleSystem*> EffectData::GetParticles() const {
    std::vector<Engine::ParticleSystem*> all = gameObject->GetComponentsInChildren<Engine::ParticleSystem>(true);
    if (auto* own = GetComponent<Engine::ParticleSystem>()) all.insert(all.begin(), own);
    return all;
}

float EffectData::GetParticleDuration() const {
    float longest = 0;
    for (const Engine::ParticleSystem* system : GetParticles()) {
        longest = std::max(longest, system->main.startDelay.constant + system->main.duration);
    }
    return longest;
}

}  // namespace Ivra::Scenes::Battle
