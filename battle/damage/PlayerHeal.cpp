// Recovery and purification skills.

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::AffectTarget;
using Common::BuffCategory;
using Engine::Decimal;
using Engine::Routine;
using HitPosition = BattleUIView::HitEffectPosition;

namespace {

HitPosition StartOf(int32_t effectId) {
    return EffectManager::IsDclEffect(effectId) ? HitPosition::CENTERUPPER : HitPosition::CENTER;
}

bool HidesEnemyDisplays(int32_t effectId) { return IsHighQuality() && EffectManager::IsUniqueEffect(effectId); }

// What a heal finds too much may strike an enemy instead.
bool TurnsOverHealIntoDamage(const AttackParam& ap) {
    return PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType::AstralOverHealAttack, *ap.charaData,
                                                    Party().GetRelationLeader(&ap).get()) ||
           ap.charaData->HasReleasedAbility(AbilityType::AstralOverHealAttack, Common::GetAbilityFlags::LimitBonus);
}

}  // namespace

Routine Player::SkillRecovery(AttackerPtr ap, Affect sa, Attackers setCharaList) {
    const bool isUnique = HidesEnemyDisplays(sa->skill_effect_id);
    if (isUnique) Enemies().ActiveSkillEffectOverUI(false);
    if (sa->target == AffectTarget::Enemy || sa->target == AffectTarget::EnemyAll) {
        if (isUnique) {
            co_await UiView().CallHealSkillEffect(UiView().GetHitEffectPosition(StartOf(sa->skill_effect_id)),
                                                  sa->skill_effect_id, {});
            Enemies().ActiveSkillEffectOverUI(true);
        }
        co_await HealEnemies(ap, sa);
        co_return;
    }
    UiView().HPGauge->SetForeground();
    const HitPoint& hp = Party().Hp();
    const int64_t hpDiff = std::max<int64_t>(hp.CurrentMaxHp() - hp.Hp(), 0);
    DamageParam dp;
    dp.damage =
        CalcFixedRecovery(ap.get(), *sa, hp.CurrentMaxHp(), AbilityController::GetDeckHealAbilityBonus(ap.get()));
    const bool overHeal = ap && dp.damage > hpDiff && TurnsOverHealIntoDamage(*ap);
    const int64_t damageDiff = overHeal ? dp.damage - hpDiff : 0;
    if (overHeal) dp.damage = hpDiff;

    auto isHit = std::make_shared<bool>(false);
    const auto hit = [this, self = Engine::Ref<Player>(this), ap, sa, setCharaList, dp, overHeal, isHit] {
        if (!self || std::exchange(*isHit, true)) return;
        Decimal rateA = 1, rateB = 1;
        if (ap) {
            const Common::BuffList& buffs = ap->charaData->buffList;
            rateA =
                Decimal(buffs.GetBuffAffect(BuffCategory::Atk) + buffs.GetBuffAffect(BuffCategory::Heal) - 100) / 100;
            rateB = Decimal(buffs.GetBuffAffect(BuffCategory::SpecGimmick)) / 100;
        }
        const auto colour = overHeal ? BattleUIView::TextColorMaterial::Gold : BattleUIView::TextColorMaterial::Green;
        UiView().PlayPlayerHeal(dp, rateA, rateB, colour, -1);
        const int64_t before = Party().Hp().Hp();
        Party().HealDamage(dp.damage, false);
        if (BattleLog::IsOn()) BattleLog::PartyHitPoints(before);
        CheckRemoveBadState(*sa, setCharaList);
    };
    co_await UiView().CallHealSkillEffect(UiView().GetHitEffectPosition(StartOf(sa->skill_effect_id)),
                                          sa->skill_effect_id, hit);
    hit();  // a missing effect must not cost the party its heal
    if (isUnique) Enemies().ActiveSkillEffectOverUI(true);

    if (damageDiff > 0 && Enemies().IsAliveEnemies()) {
        DamageParam blow = dp;
        blow.damage = damageDiff;
        const int32_t index = Enemies().GetTargetIndex();
        const Enemy* enemy = Enemies().GetEnemyByIndex(index);
        const bool isGuarded = enemy && enemy->Data()->param->master->fix_def > 0;
        if (isGuarded) UiView().SetActiveEnemyUiHpBarGuard(index, false);
        co_await Enemies().PlayHealAttack(ap, blow, index);
        if (isGuarded) UiView().SetActiveEnemyUiHpBarGuard(index, true);
    }
    Game().IsUnusedHeal = false;
}

Routine Player::HealEnemies(AttackerPtr ap, Affect sa) {
    const Decimal bonus = AbilityController::GetDeckHealAbilityBonus(ap.get());
    const auto amount = [&](const Enemy& enemy) { return CalcFixedRecovery(ap.get(), *sa, enemy.Hp().MaxHp(), bonus); };
    if (sa->target == AffectTarget::Enemy) {
        if (Enemy* enemy = Enemies().GetTargetEnemy()) co_await enemy->PlayHeal(*enemy, amount(*enemy), false);
        co_return;
    }
    for (Enemy* enemy : Enemies().AliveEnemies()) StartRoutine(enemy->PlayHeal(*enemy, amount(*enemy), true));
    co_await Engine::Seconds{1};
}

Routine Player::SkillPurification(AttackerPtr ap, Affect sa, Attackers setCharaList) {
    co_await SkillRecovery(ap, sa, std::move(setCharaList));
    co_await Party().RecoverPurification();
}

}  // namespace Ivra::Scenes::Battle
