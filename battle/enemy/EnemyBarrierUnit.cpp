/*
 * Plays a barrier's raising, its repelling of blows and its breaking, and passes the death of the
 * covered enemy on to the controller. Raising and repelling share one animation trigger and one
 * end event, so two flags keep track of which of them is running. The covered enemy is looked up
 * by index whenever it is needed, and Clear takes back that enemy's pointer to the unit before the
 * object is destroyed.
 */
#include "battle/enemy/EnemyBarrierUnit.h"

#include "assets/sound/SePlayer.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/view/EffectManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

constexpr int32_t kRepelEnd = 11;

Routine PlayRelease(Engine::Ref<Engine::Transform> place, std::function<void()> callback) {
    const Engine::Vector3 position = place ? place->Position() : Engine::Vector3();
    co_await Game().effectManager->PlayEffect("eff_btl_release_buff_001", position, {});
    if (callback) callback();
}

}  // namespace

void EnemyBarrierUnit::OnCreate() {
    Engine::Animator::SetMissingEvents("Active", {kRepelEnd});
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

Enemy* EnemyBarrierUnit::getOwner() const { return Enemies().GetEnemyByIndex(enemyIndex); }

void EnemyBarrierUnit::BarrierStart() {
    isStartAnimePlaying = true;
    SePlayer::Play(Sound::BATTLE::SE_STATUS_BARRIER_GENERATE);
    animator->SetTrigger("Active");
}

void EnemyBarrierUnit::HitBarrier() {
    // A hit during the raising takes over the end event: were this flag still set, OnAnimEvent
    // would end the raising and leave isHitBarrierPlaying on.
    isStartAnimePlaying = false;
    isHitBarrierPlaying = true;
    SePlayer::Play(Sound::BATTLE::SE_STATUS_BARRIER_REPEL);
    animator->SetTrigger("Active");
    if (onHitBarrier) onHitBarrier(*this);
}

void EnemyBarrierUnit::OnAnimEvent(int32_t id) {
    if (id != kRepelEnd) return;
    if (!std::exchange(isStartAnimePlaying, false)) isHitBarrierPlaying = false;
}

bool EnemyBarrierUnit::IsBarrierStartPlaying() const { return isStartAnimePlaying; }

void EnemyBarrierUnit::Clear(std::function<void()> callback) {
    Hide();
    isHitBarrierPlaying = false;
    Engine::Transform* place = nullptr;
    if (Enemy* owner = getOwner()) {
        owner->BarrierUnit = nullptr;
        place = owner->UI()->SkillEffPos();
    }
    // Runs on Enemies() because this object is destroyed right below, while the effect and the
    // callback are still to come.
    Enemies().StartRoutine(PlayRelease(place ? place : transform, std::move(callback)));
    Engine::SceneObject::Destroy(gameObject);
}

Routine EnemyBarrierUnit::OnEnemyKilled() {
    const Engine::Ref<EnemyBarrierController> controller = Controller;
    isHitBarrierPlaying = false;
    if (!controller) co_return;
    controller->Remove(*this);
    // Tested again, as the controller may be gone once the unit is removed.
    if (controller) co_await controller->OnEnemyKilled();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyBarrierUnit)
VIEW_TEMPLATE("Effects/eff_guimmick_barriere_combo", Ivra::Scenes::Battle::EnemyBarrierUnit)
VIEW_TEMPLATE("Effects/eff_guimmick_barriere_wordcondition", Ivra::Scenes::Battle::EnemyBarrierUnit)
