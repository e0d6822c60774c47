/*
 * Runs a core on a placed card from its setting to its firing or fading. OnSetCard makes the unit,
 * each word through the slot fills it, OnPlayerPreAttack fades it if it isn't full, and OnTurnEnd
 * plays the attack, calls the subclass's Fire and removes it. A null `unit` means that the core
 * has gone or was never made, and the turn steps then do nothing.
 */
#include "battle/gimmick/WordCoreController.h"

#include "battle/damage/AbilityController.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "data/cards/AbilityData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

using Engine::Ref;
using Engine::Routine;

namespace {

constexpr int32_t kHealEffectSet = 100012;

}  // namespace

WordCoreController::~WordCoreController() = default;

void WordCoreController::OnSetCard(int32_t, int32_t, const AttackerPtr& attacker,
                                   std::shared_ptr<Common::AbilityAffect> affect, Word* word,
                                   std::function<void()> callback) {
    // Held weakly, as the attacker itself has this core; a strong pointer would keep both alive
    // for good.
    owner = attacker;
    coreAffect = std::move(affect);
    Engine::SceneObject* object = Game().battleResources->InstantiateLoadObject("Prefabs/Battle/" + UnitPrefabName(),
                                                                                word->wordChara->coreRoot->transform);
    unit = object ? object->GetComponent<WordCoreUnit>() : nullptr;
    if (unit) unit->OnEntry(*word, coreAffect->coreLimit);
    // Called even if no unit could be made, so the caller can go on.
    callback();
}

Routine WordCoreController::OnPreShowComboOneLetter(Result, Ref<Word>) {
    if (unit) unit->PlaySyncKanaAction();
    co_return;
}

Routine WordCoreController::OnShowComboOne(Result, Ref<Word>) {
    if (unit) co_await unit->Fill();
}

Routine WordCoreController::OnPlayerPreAttack() {
    if (unit && !unit->IsGageMax()) co_await Fade();
}

Routine WordCoreController::Fade() {
    // Takes the unit out before waiting, so that a second call during the animation finds nothing
    // to fade or remove.
    const Ref<WordCoreUnit> fading = std::exchange(unit, nullptr);
    if (!fading) co_return;
    co_await fading->PlayToEnd("out");
    if (fading) fading->RemoveUnit();
}

void WordCoreController::StartFade() {
    if (!unit) return;
    // The controller is a parameter, not a capture: a coroutine keeps its parameters in its frame,
    // whereas captures would end with the temporary lambda.
    Party().StartRoutine(
        [](std::shared_ptr<WordCoreController> self) -> Routine { co_await self->Fade(); }(shared_from_this()));
}

void WordCoreController::Remove() {
    if (const Ref<WordCoreUnit> gone = std::exchange(unit, nullptr)) gone->RemoveUnit();
}

Player* WordCoreController::OwnersPlayer() const {
    const AttackerPtr attacker = Owner();
    return attacker ? Party().GetPlayer(attacker->controllerIndex) : nullptr;
}

// Needs a unit; OnTurnEnd tests for one before calling.
bool WordCoreController::CanFire() const { return unit->IsGageMax() && Party().IsAlive(); }

Routine WordCoreController::OnTurnEnd() {
    if (!unit) co_return;
    if (!CanFire()) {
        co_await Fade();
        co_return;
    }
    co_await unit->PlayToEnd("atk");
    co_await Fire();
    Remove();
}

Routine WordCoreController::OnTurnEndFinish() {
    Remove();
    co_return;
}

bool CoreDamageGimmickController::CanFire() const {
    return WordCoreController::CanFire() && Enemies().IsAliveEnemies();
}

Routine CoreDamageGimmickController::Fire() {
    const Attackers practitioner{Owner()};
    if (Player* player = OwnersPlayer())
        co_await player->ExecUnattributedDamage(Value(), practitioner, coreAffect->effectName);
}

Routine CoreAttackGimmickController::Fire() {
    Player* player = OwnersPlayer();
    // If no attack was raised, there is neither an effect nor a wait.
    if (!player || !AbilityController::RaiseHandsAttack(*coreAffect, *player, 1)) co_return;
    player->PlayBuffEffectInHandDeck(*player);
    co_await Engine::Seconds{0.3f};
}

// Before the last wave the core heals even when no enemy is left; in the last wave one must still
// be alive.
bool CoreHealGimmickController::CanFire() const {
    return WordCoreController::CanFire() && (!Game().IsLastWave() || Enemies().IsAliveEnemies());
}

Routine CoreHealGimmickController::Fire() {
    const auto isHealed = std::make_shared<bool>(false);
    const auto heal = [isHealed, value = Value()] {
        // The heal may come from the effect or from the call after it, whichever is first. The
        // flag is shared, so all copies of the lambda count as one.
        if (std::exchange(*isHealed, true)) return;
        DamageParam dp;
        dp.damage = value;
        UiView().PlayPlayerHeal(dp, 1, 1, BattleUIView::TextColorMaterial::Green, -1);
        Party().HealDamage(value, true);
    };
    const Engine::Vector3 position = UiView().GetHitEffectPosition(BattleUIView::HitEffectPosition::CENTER);
    co_await UiView().CallHealSkillEffect(position, kHealEffectSet, heal);
    heal();  // also when there was no effect to be seen
}

}  // namespace Ivra::Scenes::Battle
