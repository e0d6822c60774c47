// Damage skills and plain blows as they land, hit by hit. All numbers are ready before the first hit.

#include <algorithm>
#include <numeric>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/flow/Reply.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

using Common::SkillAffect;
using Engine::Decimal;
using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;
using HitPosition = BattleUIView::HitEffectPosition;

namespace {

// The sum starts from int64_t{0}, so many large hits add up in 64 bits instead of overflowing an
// int. The caller must keep from + count within params, as nothing here checks it.
int64_t Sum(const std::vector<DamageParam>& params, size_t from, size_t count) {
    return std::accumulate(params.begin() + static_cast<ptrdiff_t>(from),
                           params.begin() + static_cast<ptrdiff_t>(from + count), int64_t{0},
                           [](int64_t sum, const DamageParam& dp) { return sum + dp.damage; });
}

// What a skill is about to do. Hits belong together in volleys: one enemy, or, for an all-enemy skill, all of them.
struct Volleys {
    // Runs in step with params: targets[i] takes params[i]. With 3 enemies and 2 passes of an
    // all-enemy skill both lists hold 6 entries and perVolley is 3. For other skills perVolley
    // stays 1, so each hit is a volley of its own.
    std::vector<Enemy*> targets;
    std::vector<DamageParam> params;
    size_t perVolley = 1;

    // With no living enemy an all-enemy skill gets a perVolley of 0. The count is then 0 instead
    // of a division by zero, and no volley is struck.
    size_t Count() const { return perVolley > 0 ? params.size() / perVolley : 0; }
    int64_t Total() const { return Sum(params, 0, params.size()); }
    // With perVolley 3, volley 1 covers entries 3 to 5.
    int64_t Damage(size_t volley) const { return Sum(params, volley * perVolley, perVolley); }
};

}  // namespace

// Chooses between one effect that reports all volleys and one effect per volley. The index serves
// the target check alone; who is struck is settled later by GetTargetEnemies.
Routine Player::SkillDamage(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList) {
    if (!AttackTargetCheck(sa.get(), eIndex)) co_return;
    if (EffectManager::IsDrmEffect(sa->skill_effect_id) && IsHighQuality()) {
        co_await SkillDamageEffectMulti(ap, sa, std::move(setCharaList));
    } else {
        co_await SkillDamageEffectSingle(ap, sa, std::move(setCharaList));
    }
}

// Plays one effect per volley. The next volley starts as soon as the last one has hit, so effects
// may overlap, and the routine goes on to AfterAttack only when all of them have ended.
Routine Player::SkillDamageEffectSingle(AttackerPtr ap, Affect sa, Attackers setCharaList) {
    const int32_t hitCount = GetSkillHitCount(*sa, {});
    Volleys volleys;
    volleys.targets = GetTargetEnemies(*sa, hitCount);
    volleys.params = GetDamageParams(ap.get(), volleys.targets, *sa, setCharaList, hitCount, {});
    const bool isAll = sa->IsAllDamageSkill();
    // GetTargetEnemies lists the living enemies once per pass, so 6 entries and 2 hits give
    // volleys of 3. The division holds because GetSkillHitCount returns at least 1.
    if (isAll) volleys.perVolley = volleys.targets.size() / hitCount;
    const int64_t totalDamage = volleys.Total();
    const std::vector<Enemy*> alive = Enemies().AliveEnemies();
    BeforeAttack(ap.get(), sa.get(), alive);

    Reply effects;
    for (size_t volley = 0; volley < volleys.Count(); ++volley) {
        // Effects may report a hit late, after this routine was stopped: what they need is theirs.
        auto strike = [this, self = Engine::Ref<Player>(this), ap, sa, volleys, volley] {
            if (!self) return;
            for (size_t i = volley * volleys.perVolley; i < (volley + 1) * volleys.perVolley; ++i) {
                HitDamage(ap, sa.get(), *volleys.targets[i], volleys.params[i]);
            }
        };
        // A volley without damage plays no effect, but still goes through HitDamage, so it is
        // counted in dispTotalCount. The pause stands in for the effect.
        if (volleys.Damage(volley) <= 0) {
            strike();
            co_await Seconds{0.2f};
            continue;
        }
        auto isHit = std::make_shared<bool>(false);
        // Both the hit and the end of the effect lead here, and the flag lets only the first one
        // strike. It is shared because the callbacks may outlive this pass of the loop.
        auto onHit = [strike, isHit] {
            if (!std::exchange(*isHit, true)) strike();
        };
        // Outside all-enemy skills perVolley is 1, so the volley number is also the index of its
        // target.
        const auto anchor = isAll ? nullptr : UiView().GetEnemyUI(volleys.targets[volley]->Index())->HitEffPos();
        auto onEnd = effects.Callback();
        StartRoutine(UiView().CallDamageSkillEffect(
            ap, isAll ? HitPosition::CENTERUPPER : HitPosition::ENEMY, anchor, sa, onHit,
            [onHit, onEnd] {
                onHit();  // a missing effect must not change the battle
                onEnd();
            },
            1));
        while (!*isHit) co_await NextFrame{};
    }
    co_await effects.Wait();
    AfterAttack(Enemies().AliveEnemies());
    if (totalDamage > 0 && isAll) co_await ExecAllDamageDrain(totalDamage, ap);
}

// Plays a single effect that calls hit once per volley. A filled fixElement sets both the number
// of hits and the element of each for a five-element skill, so the same list must go to
// GetSkillHitCount and GetDamageParams.
Routine Player::SkillDamageEffectMulti(AttackerPtr ap, Affect sa, Attackers setCharaList,
                                       std::vector<Element> fixElement) {
    const int32_t hitCount = GetSkillHitCount(*sa, fixElement);
    auto volleys = std::make_shared<Volleys>();
    volleys->targets = GetTargetEnemies(*sa, hitCount);
    volleys->params = GetDamageParams(ap.get(), volleys->targets, *sa, setCharaList, hitCount, fixElement);
    const bool isAll = sa->IsAllDamageSkill();
    if (isAll) volleys->perVolley = volleys->targets.size() / hitCount;
    const int64_t totalDamage = volleys->Total();
    BeforeAttack(ap.get(), sa.get(), Enemies().AliveEnemies());

    auto struck = std::make_shared<size_t>(0);
    // Each call strikes the next volley, and calls past the last one do nothing. With perVolley 3
    // the second call begins at entry 3. The counter and the volleys are shared, since the effect
    // may still call after this routine was stopped.
    const auto hit = [this, self = Engine::Ref<Player>(this), ap, sa, volleys, struck] {
        if (!self || *struck >= volleys->Count()) return;
        const size_t first = (*struck)++ * volleys->perVolley;
        for (size_t i = first; i < first + volleys->perVolley; ++i) {
            HitDamage(ap, sa.get(), *volleys->targets[i], volleys->params[i]);
        }
    };
    if (IsHighQuality() && totalDamage > 0) {
        Reply end;
        StartRoutine(UiView().CallDamageSkillEffect(ap, HitPosition::CENTERUPPER, nullptr, sa, hit, end.Callback(),
                                                    static_cast<int32_t>(volleys->Count())));
        co_await end.Wait();
        while (*struck < volleys->Count()) hit();  // what the effect did not report
    } else {
        for (size_t i = 0; i < volleys->params.size(); ++i) {
            hit();
            co_await Seconds{0.2f};
        }
    }
    AfterAttack(Enemies().AliveEnemies());
    // The drain rests on the damage worked out before the first hit, not on the hit points the
    // enemies really lost.
    if (totalDamage > 0 && isAll) co_await ExecAllDamageDrain(totalDamage, ap);
}

// Goes to the multi-hit routine in either quality, because only that one takes a list of elements;
// the single one would strike with the element of the skill itself.
Routine Player::SkillFiveElementAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList) {
    if (!AttackTargetCheck(sa.get(), eIndex) || !EffectManager::IsDrmEffect(sa->skill_effect_id)) co_return;
    std::vector<Element> elements;
    for (const int32_t element : Common::SkillData::GetSkillFiveElementAttackOrder(sa->element))
        elements.emplace_back(element);
    co_await SkillDamageEffectMulti(ap, sa, std::move(setCharaList), std::move(elements));
}

// Not a coroutine itself: the enemy is brought to the front at the call, and the routine handed
// back is that of the overload below. The card is its own owner here, and no skill shapes the
// damage.
Routine Player::NormalAttack(AttackerPtr ap, int32_t enemyIndex) {
    if (enemyIndex >= 0) {
        Enemies().SetForeground(enemyIndex);
        UiView().SetEnemyUIForeground(enemyIndex);
    }
    return NormalAttack(ap, ap, enemyIndex, nullptr);
}

// The first card strikes, while ownerAp is the one the enemy's barrier is asked about; they differ
// when a card joins another's all-out attack. A given sa shapes the damage, but the effect is
// called without it and stays that of a plain blow.
Routine Player::NormalAttack(AttackerPtr ap, AttackerPtr ownerAp, int32_t enemyIndex, std::shared_ptr<SkillAffect> sa) {
    Enemy* enemy = Enemies().GetEnemyByIndex(enemyIndex);
    if (enemyIndex < 0 || !enemy) co_return;
    const bool isCritical = IsCriticalHit(ap.get(), 0);
    const DamageParam dp = CalcFixedDamage(ap.get(), ownerAp.get(), *enemy, sa.get(), isCritical, {});
    BeforeAttack(ap.get(), sa.get(), {enemy});
    Reply damage;
    const auto onFinished = damage.Callback();
    auto isHit = std::make_shared<bool>(false);
    // May be called by the hit, by the end of the effect and once more after it; the first call
    // strikes. Without any strike onFinished would never be handed on, and damage.Wait() would
    // have nothing to end it.
    const auto hit = [this, self = Engine::Ref<Player>(this), ap, sa, enemy, dp, onFinished, isHit] {
        if (self && !std::exchange(*isHit, true)) HitDamage(ap, sa.get(), *enemy, dp, onFinished);
    };
    co_await UiView().CallDamageSkillEffect(ap, HitPosition::ENEMY, UiView().GetEnemyUI(enemyIndex)->HitEffPos(),
                                            nullptr, hit, hit, 1);
    hit();
    co_await damage.Wait();
    co_await Enemies().OnPlayerAttackHitFinished(*enemy);
    AfterAttack({enemy});
}

// The leader may turn an all-enemy skill's damage into hit points.
Routine Player::ExecAllDamageDrain(int64_t damage, AttackerPtr ap) {
    if (!ap) co_return;
    const auto affect = PlayerDeck::GetEnableLeaderAbilityAffect(Common::AbilityType::DevilDamageDrain, *ap->charaData,
                                                                 Party().GetRelationLeader(ap.get()).get());
    if (!affect) co_return;
    // The sign of recValue does not matter, and the result is rounded up: 1001 damage at 5 percent
    // is 50.05 and heals 51.
    const int32_t heal = (Decimal(damage) * std::abs(affect->recValue) / 100).Ceiling().ToInt32();
    if (heal <= 0) co_return;
    if (IsHighQuality()) {
        const std::string effect = affect->effectName.empty() ? "eff_btl_lifesteal_01" : affect->effectName;
        co_await Game().effectManager->PlayEffect(effect, UiView().GetHitEffectPosition(HitPosition::CENTERUPPER), {});
        co_await Seconds{0.1f};
    }
    DamageParam shown;
    shown.damage = heal;
    UiView().PlayPlayerHeal(shown, 1, 1, BattleUIView::TextColorMaterial::Green, -1);
    Party().HealDamage(heal, true);
    co_await Seconds{0.2f};
}

// There is no striking card, so guards against element or race do not apply and fixed defence
// cannot be negated; fixed defence and defence buffs still count. The blow does not pass through
// HitDamage, so dispTotalDamage and dispTotalCount stay as they are.
Routine Player::ExecUnattributedDamage(int64_t baseDamage, Attackers practitioner, std::string effect) {
    auto isHit = std::make_shared<bool>(false);
    const auto hit = [this, self = Engine::Ref<Player>(this), baseDamage, practitioner, isHit] {
        if (!self || std::exchange(*isHit, true)) return;
        // The enemies are looked up when the hit comes, not when the effect starts, so one that
        // fell in between is left out.
        for (Enemy* enemy : Enemies().AliveEnemies()) {
            DamageParam dp;
            dp.damage = CalcEnemyDefense(baseDamage, nullptr, dp, *enemy, nullptr);
            const bool isLetThrough =
                !practitioner.empty() &&
                (!enemy->BarrierUnit || enemy->BarrierUnit->Controller->OnCommonBlow(*enemy, practitioner));
            // Defence was worked out first, so even a stopped blow uses up a count of the enemy's
            // defence buffs. It is then played with 0 rather than skipped.
            if (!isLetThrough) dp.damage = 0;
            Enemies().OnPlayerAttackHit(*enemy);
            StartRoutine(Enemies().PlayDamage(nullptr, true, enemy->Index(), dp, {}));
            StartRoutine(Enemies().OnPlayerAttackHitFinished(*enemy));
        }
    };
    const Engine::Vector3 centre = UiView().GetHitEffectPosition(HitPosition::CENTERUPPER);
    if (IsHighQuality()) {
        if (effect.empty()) effect = "eff_btl_damage_impact_01";
        co_await Game().effectManager->PlayEffect(effect, centre, hit);
    } else {
        co_await UiView().CallSimpleDamageSkillEffect(0, nullptr, HitPosition::CENTERUPPER, nullptr, nullptr, hit, {});
    }
    // Strikes if the effect reported nothing. The blow must be in before the calls below deal with
    // the end of the attack.
    hit();
    Enemies().OnStartPlayerAttackFinished(nullptr, nullptr);
    co_await Enemies().BossLastKilled();
}

}  // namespace Ivra::Scenes::Battle
