// What a mission bomb does: for the party when its mission was fulfilled, for the enemies when it was not.

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/BombGimmickController.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Decimal.h"

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

using Common::BuffCategory;
using Engine::Decimal;
using Engine::Routine;
using Engine::Seconds;

namespace {

constexpr int32_t kHealEffectSet = 100012;

// The first of three rates that is set decides on the kind of buff.
std::pair<BuffCategory, int32_t> ChooseBuff(int32_t attack, int32_t defence, int32_t heal) {
    // Rates of 0, 30 and 5 give Defense with 30, and the 5 is dropped. None comes with the value
    // 0, which both callers turn away.
    if (attack >= 1) return {BuffCategory::Atk, attack};
    if (defence >= 1) return {BuffCategory::Defense, defence};
    if (heal >= 1) return {BuffCategory::Heal, heal};
    return {BuffCategory::None, 0};
}

}  // namespace

// Damage goes before recovery and recovery before a buff, so one bomb has one effect even if
// several values are set. The party's side is read from the fields that end in _pl.
Routine BombGimmickControllerBase::IgnitionMissionClear() {
    if (GimmickAffect.damage_val_pl >= 1) return PlayDamageToEnemy();
    if (GimmickAffect.recoery_val_pl >= 1) return PlayRecoveryToPlayer();
    return PlayBuffToPlayer();
}

// Takes the same order for the enemies, from the fields without _pl. The attackers matter only
// when the bomb does damage.
Routine BombGimmickControllerBase::IgnitionMissionFailure(Attackers playerList) {
    if (GimmickAffect.val >= 1) return PlayDamageToPlayer(std::move(playerList));
    if (GimmickAffect.recovery_val >= 1)
        return GetOwner()->GimmickRecovery(std::make_shared<Common::EnemySkillAffect>(GimmickAffect));
    return PlayBuffToEnemy();
}

Routine BombGimmickControllerBase::PlayDamageToEnemy() {
    // The counter and the flag are shared because the callbacks below hold them as well as this
    // routine.
    const auto pending = std::make_shared<int32_t>(0);
    const auto hasStruck = std::make_shared<bool>(false);
    // self keeps the controller alive for as long as the effect holds this callback.
    const auto strike = [this, self = shared_from_this(), pending, hasStruck] {
        // Both the effect and the call after it come here. The exchange lets only the first
        // through, so no enemy is struck twice.
        if (std::exchange(*hasStruck, true)) return;
        const Enemy& owner = *GetOwner();
        for (Enemy* enemy : Enemies().AliveEnemies()) {
            const DamageParam dp =
                owner.CalcFixedDamageToEnemy(owner.Master().atk, *enemy, &GimmickAffect, nullptr, true);
            // One count for each enemy struck, taken back when its damage has played. If no enemy
            // is alive the wait below ends at once.
            ++*pending;
            Enemies().OnPlayerAttackHit(*enemy);
            Enemies().StartPlayDamage(nullptr, true, enemy->Index(), dp, [pending] { --*pending; });
        }
    };
    if (IsHighQuality()) {
        char name[64];
        std::snprintf(name, sizeof name, "eff_success_gauge_sp_attack_%02d", GimmickAffect.element);
        co_await Game().effectManager->PlayEffect(
            name, UiView().GetHitEffectPosition(BattleUIView::HitEffectPosition::CENTERUPPER), strike);
    } else {
        co_await Seconds{0.1f};
    }
    strike();  // an effect that can't be shown doesn't spare the enemies
    while (*pending > 0) co_await Engine::NextFrame{};
    // Comes after the wait, so that the enemies' damage has played to its end before a last kill
    // is dealt with.
    co_await Enemies().BossLastKilled();
}

// The cards are hit one after the other, each waiting for the one before it to finish. The list is
// taken by value so that it lives in the routine's frame across these waits.
Routine BombGimmickControllerBase::PlayDamageToPlayer(Attackers playerList) {
    for (const AttackerPtr& card : playerList) {
        Enemy& owner = *GetOwner();
        const auto leaderAbility = Party().GetRelationLeaderAbility(card.get());
        DamageParam dp =
            owner.CalcFixedDamage(owner.Master().atk, card, leaderAbility.get(), &GimmickAffect, nullptr, false);
        // Set after the calculation, because that hands back a whole new DamageParam.
        dp.damageCategory = DamageParam::DamageCategory::Bomb;
        const auto isOver = std::make_shared<bool>(false);
        owner.PlayDamage(
            card, std::make_shared<Common::EnemySkillAffect>(GimmickAffect), dp, {}, [isOver] { *isOver = true; },
            false);
        while (!*isOver) co_await Engine::NextFrame{};
    }
}

Routine BombGimmickControllerBase::PlayRecoveryToPlayer() {
    const Enemy& owner = *GetOwner();
    const Decimal rate = Decimal(owner.Data()->buffList.GetBuffAffect(BuffCategory::Heal)) / 100;
    // An attack of 500, a value of 30 and a heal buff of 120 give 15000 * 1.2 / 100 = 180. The
    // product is widened to 64 bits before it is multiplied. The result is then rounded up, and is
    // at least 1.
    const Decimal amount = Decimal(int64_t{owner.Master().atk} * GimmickAffect.recoery_val_pl) * rate / 100;
    const int64_t heal = std::max<int64_t>(amount.Ceiling().ToInt64(), 1);
    const auto isHealed = std::make_shared<bool>(false);
    const auto give = [heal, isHealed] {
        if (std::exchange(*isHealed, true)) return;
        DamageParam dp;
        dp.damage = heal;
        UiView().PlayPlayerHeal(dp, 1, 1, BattleUIView::TextColorMaterial::Green, -1);
        Party().HealDamage(heal, true);
    };
    co_await UiView().CallHealSkillEffect(UiView().GetHitEffectPosition(BattleUIView::HitEffectPosition::CENTER),
                                          kHealEffectSet, give);
    // Heals the party even if the effect never called back; if it did, isHealed makes this call do
    // nothing.
    give();
    Game().IsUnusedHeal = false;
}

Routine BombGimmickControllerBase::PlayBuffToPlayer() {
    const auto [category, value] =
        ChooseBuff(GimmickAffect.buff_atk_add_rate_pl, GimmickAffect.buff_decre_damage_rate_pl,
                   GimmickAffect.buff_hp_recovery_rate_pl);
    // Without turns or a rate there is no buff, and the pause at the end is skipped too.
    if (GimmickAffect.buff_turn_num_pl < 1 || value < 1) co_return;
    for (const Player* player : Party().Players()) {
        for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
            // The turn that ends now counts already.
            if (const auto card = player->Deck().GetHandCards(hand))
                card->buffList.AddBuff(category, value, GimmickAffect.buff_turn_num_pl + 1);
        }
    }
    // The views follow in a second pass, once the cards hold the buff. Empty places and hidden
    // views are passed over.
    for (CardView* view : Game().cardManager->cardViews()) {
        if (!view || !view->gameObject->IsActive()) continue;
        // The icon goes first, as its answer is handed on to the effect.
        const bool hasChanged = view->UpdateBuffIcon(category, true, true);
        view->UpdateBuffEffect(category, hasChanged, true, true);
    }
    co_await Seconds{0.3f};
}

Routine BombGimmickControllerBase::PlayBuffToEnemy() {
    const auto [category, value] = ChooseBuff(GimmickAffect.buff_atk_add_rate, GimmickAffect.buff_decre_damage_rate,
                                              GimmickAffect.buff_hp_recovery_rate);
    if (GimmickAffect.buff_turn_num < 1 || value < 1) co_return;
    for (Enemy* enemy : Enemies().AliveEnemies()) {
        // The turns are taken as they stand, unlike the party's: 2 stays 2 here, while a card is
        // given 3.
        enemy->Data()->buffList.AddBuff(category, value, GimmickAffect.buff_turn_num);
        Enemies().UpdateBuffIcon(enemy->Index(), category, true, true);
    }
    co_await Seconds{0.3f};
}

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick
