// How much a blow takes and a heal gives, whom a skill strikes, and how often.

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyAbilityController.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyBarrierUnit.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffects;
using Common::AbilityType;
using Common::BuffCategory;
using Common::GetAbilityFlags;
using Common::SkillAffect;
using Common::SkillCategory;
using Engine::Decimal;

namespace {

// Used for word bonuses and damage boosts alike, so both see the same set of abilities. Barrier
// penetration asks with LimitBonus alone.
constexpr GetAbilityFlags kOwnAbilities = GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet;

}  // namespace

// Never below 1, so a turn without a combo is rated like a combo of one.
int32_t Player::GetComboCount() { return std::max(Party().ComboCount, 1); }

// Adds the bonus of the related leader's ability to those of the card's own released abilities. A
// missing ability counts 0, as does a missing attacker.
int32_t Player::GetWordCheckAtkBonus(const AttackParam* attacker) const {
    if (!attacker) return 0;
    const PlayerManager& party = Party();
    const auto bonusOf = [&](const Common::AbilityData* ability) {
        return ability ? calculation->GetAtackUpBonus(*attacker, ability->abilityAffect(), party.WordResult(),
                                                      party.ComboCount, party.Attackers())
                       : 0;
    };
    int32_t bonus = bonusOf(party.GetRelationLeaderAbility(attacker).get());
    for (const auto& ability : attacker->charaData->GetReleasedAbilities(kOwnAbilities))
        bonus += bonusOf(ability.get());
    return bonus;
}

// Works out one blow in full: attack value times all rates, then the enemy's defence, then its
// barrier, then the upper limit. It also has effects of its own: it counts down defence buffs and
// records weak points, so call it once for each hit that will really land.
DamageParam Player::CalcFixedDamage(AttackParam* ap, AttackParam* ownerAp, Enemy& enemy, const SkillAffect* sa,
                                    bool isCritical, const Attackers& setCharaList, const Element* element) {
    DamageParam dp;
    const SkillCategory category = sa ? sa->category : SkillCategory::None;
    // Ratio and fixed damage skip element, abilities, critical and defence; the barrier and the
    // limit at the end still apply. A category other than None means that sa is there.
    if (category == SkillCategory::DamageRatioRemainHp || category == SkillCategory::DamageRatioHp) {
        dp.damage = Calculation::GetDamageRatio(ap, *sa, enemy, category == SkillCategory::DamageRatioRemainHp);
    } else if (category == SkillCategory::DamageFix) {
        dp.damage = Calculation::GetDamageFix(*sa);
    } else {
        const PlayerManager& party = Party();
        const auto leader = party.GetRelationLeader(ap);
        // The word bonus is raised by the combo and added to the attack value before any rate.
        // With a bonus of 50 and a combo ratio of 1.2, an attack value of 1000 becomes 1060.
        const int32_t wordBonus =
            (Decimal(GetWordCheckAtkBonus(ap)) * Calculation::GetComboRatio(GetComboCount())).ToInt32();
        const Decimal base = Decimal(Calculation::GetBaseValue(ap)) + wordBonus;
        const Decimal skillRate = Calculation::GetSkillRate(sa, ap, leader.get(), Enemies().AliveEnemyNum());
        const Decimal exRate = Calculation::GetExSkillRate(sa, enemy);

        // The element handed in comes first, then that of the skill, then that of the card.
        const Element own(sa ? sa->element : ap ? ap->element : 0);
        dp.elementComp = (element ? *element : own).CompareElement(enemy.Element().Value(), false);
        const Decimal elementRate = Calculation::GetElementRate(dp.elementComp);

        // Stays 1 without a card. Otherwise the card's own affects and the leader's go into one
        // list, so killers and boosts are found in both.
        Decimal abilityRate = 1;
        if (ap) {
            AbilityAffects affects;
            const auto add = [&affects](const std::shared_ptr<Common::AbilityData>& ability) {
                if (!ability) return;
                for (const auto& affect : ability->abilityAffect()) affects.push_back(affect);
            };
            for (const auto& ability : ap->charaData->GetReleasedAbilities(kOwnAbilities)) add(ability);
            if (leader) add(leader->leaderAbility);
            dp.isElemKiller = Calculation::HasElementKiller(affects, enemy.Element().Value());
            dp.isRaceKiller = Calculation::HasSpeiciesKiller(affects, enemy.Race());
            // The field boost is added, not multiplied: an ability rate of 1.5 and a field boost
            // of 0.2 give 1.7.
            abilityRate = Calculation::GetAbilityBoostRate(affects, enemy, *ap, party.Hp()) +
                          Calculation::GetFieldBoostRate(ap, Game().BattleField->GetFieldAbilityData());
        }
        const Decimal buffRate = Calculation::GetDamageBuffRate(ap);
        const Decimal skillBoost = Calculation::GetSkillBoostRate(sa, ap, party.Hp(), setCharaList);
        const Decimal luck = calculation->GetLuckBoostRate(sa, ap);
        const Decimal attackRate = enemy.AbilityController().CalcAttackRate(enemy, ap);
        // The weak point is recorded while the numbers are worked out, which for a skill is before
        // its first hit is shown.
        if (attackRate > 1) {
            dp.isWeakHit = true;
            Game().BattleData->AddWeaksId(enemy.Data()->param->master->card_id);
            enemy.UI()->UpdateWeaksDisp(enemy);
        }
        dp.isCritical = isCritical;
        const Decimal critRate = Calculation::GetCriticalDamageRate(isCritical, ap, sa, leader.get());
        if (BattleLog::IsOn()) {
            BattleLog::Sums({{"attack", Calculation::GetBaseValue(ap)}, {"for words", wordBonus}});
            BattleLog::Factors({{"boost", skillBoost},
                                {"skill", skillRate},
                                {"element", elementRate},
                                {"extra", exRate},
                                {"abilities", abilityRate},
                                {"buffs", buffRate},
                                {"weak point", attackRate},
                                {"luck", luck},
                                {"critical", critRate}});
        }
        const Decimal total = base * skillBoost * skillRate * elementRate * exRate * abilityRate * buffRate *
                              attackRate * luck * critRate;
        // At least 1 goes into the defence, however small the rates are.
        dp.damage = CalcEnemyDefense(std::max(total, Decimal(1)), ap, dp, enemy, sa);
    }
    // The barrier comes after defence and applies to ratio and fixed damage too. It is asked about
    // ownerAp, while penetration is taken from ap. The limit comes last, so no rate can lift a
    // blow above it.
    dp.damage = std::min(CalcEnemyBarrier(ap, ownerAp, dp.damage, enemy), DamageParam::Limit);
    if (BattleLog::IsOn()) BattleLog::Blow(ap, enemy, dp);
    return dp;
}

// Takes off the guard, then the fixed defence, then the buffs. With 1000 damage, a guard rate of
// 0.8, a fixed defence of 300 and a buff rate of 0.5 the steps are 800, 500 and 250.
int64_t Player::CalcEnemyDefense(const Decimal& baseDmg, const AttackParam* ap, DamageParam& dp, Enemy& e,
                                 const SkillAffect* sa) {
    const Decimal guardRate = GetExGuardRate(ap, dp, e);
    const Decimal guarded = std::max(baseDmg * guardRate, Decimal(1));
    const int64_t fixDef = IsValidNegateDefenseAbility(ap, sa, e) ? 0 : e.Data()->param->master->fix_def;
    // Fixed defence alone cannot bring a blow below 1; only the buff rates that follow can make it
    // 0.
    const Decimal damage = std::max(guarded - fixDef, Decimal(1));
    const Decimal abilityRate = Calculation::GetDefenseRate(e.Data()->buffList, BuffCategory::Defense, damage);
    const Decimal gimmickRate = Calculation::GetDefenseRate(e.Data()->buffList, BuffCategory::ShieldBlock, damage);
    // Must come after both rates were read, or the last count of a buff would not protect. As
    // damage is worked out hit by hit, each hit of a skill uses up a count, and later hits may
    // meet fewer buffs.
    e.Data()->buffList.DecrementDefenseBuffCount();
    if (BattleLog::IsOn()) {
        BattleLog::Factors({{"guard", guardRate}});
        BattleLog::Less({{"fixed defence", fixDef}});
        BattleLog::Factors({{"defence", abilityRate}, {"shield", gimmickRate}});
    }
    // Rounded up, so any rate above 0 still leaves at least 1. A product below 0 counts as 0.
    return std::max(damage * abilityRate * gimmickRate, Decimal(0)).Ceiling().ToInt64();
}

// An enemy's abilities may guard it against the striking card's element, or else its race.
Decimal Player::GetExGuardRate(const AttackParam* ap, DamageParam& dp, const Enemy& e) const {
    // Guards add up and are taken from 1: two of 30 leave 0.4. The result may reach 0 or less,
    // which CalcEnemyDefense lifts to a damage of 1. The guard flags in dp are set on the way.
    Decimal rate = 1;
    if (!ap) return rate;
    for (const auto& ability : e.Data()->ability) {
        if (!ability) continue;
        for (const auto& affect : ability->GetAffects(AbilityType::DeckDamageDecrease)) {
            const bool isElement = Calculation::IsValidElement(*affect, ap->element);
            const bool isRace =
                !isElement && Calculation::IsValidSpecies(*affect, ap->charaData->param->master()->species);
            dp.isElemGuard |= isElement;
            dp.isRaceGuard |= isRace;
            if (isElement || isRace) rate -= Decimal(affect->dGuardValue) / 100;
        }
    }
    return rate;
}

// Holds only for a skill aimed at a single enemy that has fixed defence, struck by a card whose
// leader grants the ability. BeforeAttack asks the same question, so the display and the damage
// agree.
bool Player::IsValidNegateDefenseAbility(const AttackParam* ap, const SkillAffect* sa, const Enemy& e) const {
    return e.Data()->param->master->fix_def > 0 && ap && sa && sa->target == Common::AffectTarget::Enemy &&
           PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType::MaterialNegateDefenses, *ap->charaData,
                                                    Party().GetRelationLeader(ap).get());
}

// A barrier that does not let the owner through brings the rate to 0, and penetration abilities of
// the striking card win some of it back. One ability of 30 turns 101 damage into 30.3, rounded up
// to 31.
int64_t Player::CalcEnemyBarrier(const AttackParam* ap, AttackParam* ownerAp, int64_t damage, Enemy& e) const {
    Decimal rate = 1;
    // Another enemy may have raised it.
    if (e.BarrierUnit && !e.BarrierUnit->Controller->CalcDamageAvailable(e, ownerAp)) {
        rate = 0;
        if (ap) {
            for (const auto& affect : ap->charaData->GetReleasedAbilityAffects(AbilityType::BarrierPenetration,
                                                                               GetAbilityFlags::LimitBonus)) {
                rate += std::min(Decimal(affect->gimmickResistValue) / 100, Decimal(1));
            }
        }
    }
    if (BattleLog::IsOn()) BattleLog::Factors({{"barrier", rate}});
    return (Decimal(damage) * rate).Ceiling().ToInt64();
}

// Takes the guard off the bar of those enemies whose fixed defence this attack ignores.
// AfterAttack has to follow to put it back.
void Player::BeforeAttack(const AttackParam* ap, const SkillAffect* sa,
                          const std::vector<Enemy*>& targetEnemies) const {
    for (const Enemy* enemy : targetEnemies) {
        if (IsValidNegateDefenseAbility(ap, sa, *enemy)) UiView().SetActiveEnemyUiHpBarGuard(enemy->Index(), false);
    }
}

// Shows the guard for every given enemy with fixed defence, whether or not BeforeAttack had hidden
// it, so it needs no card or skill.
void Player::AfterAttack(const std::vector<Enemy*>& targetEnemies) const {
    for (const Enemy* enemy : targetEnemies) {
        if (enemy->Data()->param->master->fix_def > 0) UiView().SetActiveEnemyUiHpBarGuard(enemy->Index(), true);
    }
}

// Draws even where the answer is not used, so that every device draws the same.
bool Player::IsCriticalHit(const AttackParam* ap, int32_t addRate) {
    if (!ap) return false;
    const int32_t drawn = Util::Random::RangeInclusive(1, 100);
    // The buff value counts from 100, so 120 adds 20. With an added rate of 10 and a card rate of
    // 15 that makes 45: a draw of 45 is critical, one of 46 is not.
    const int32_t buffs = ap->charaData->buffList.GetBuffAffect(Common::BuffCategory::CriticalRate) - 100;
    return addRate + ap->charaData->TotalCrtRate() + buffs >= drawn;
}

// Finds the heal in one of three ways: a share of targetHp, a fixed value, or the card's attack
// value with its rates. The kin rate applies to all three, abilityBonus only to the last.
int32_t Player::CalcFixedRecovery(const AttackParam* ap, const SkillAffect& sa, int64_t targetHp,
                                  const Decimal& abilityBonus) const {
    Decimal kinRate = 1;
    if (sa.inc_rec_rate > 0) {
        const auto cards = Deck().AllCards();
        const auto kin = std::count_if(cards.begin(), cards.end(), [&](const auto& card) {
            return card->param->master()->species == sa.inc_rec_target;
        });
        // Each deck card of the wanted species adds the rate once: 5 percent and 3 such cards give
        // 1.15.
        kinRate += Decimal(sa.inc_rec_rate) / 100 * static_cast<int32_t>(kin);
    }
    Decimal heal;
    if (sa.category == SkillCategory::HealRatioHp) {
        // With 2000 hit points, a share of 30 and a kin rate of 1.15 this comes to 690.
        heal = Decimal(targetHp) * (Decimal(sa.recovery_val) / 100) * kinRate;
        if (BattleLog::IsOn())
            BattleLog::Factors({{"hit points", targetHp}, {"share", Decimal(sa.recovery_val) / 100}});
    } else if (sa.category == SkillCategory::HealFix) {
        heal = Decimal(sa.recovery_val) * kinRate;
    } else {
        Decimal buffRate = 1;
        if (ap) {
            const Common::BuffList& buffs = ap->charaData->buffList;
            // The two buffs are added before they become a rate, and the third multiplies it: 120
            // and 130 give 1.5, and a SpecGimmick of 50 halves that to 0.75.
            buffRate = Decimal(buffs.GetBuffAffect(BuffCategory::Atk) + buffs.GetBuffAffect(BuffCategory::Heal) - 100) /
                       100 * (Decimal(buffs.GetBuffAffect(BuffCategory::SpecGimmick)) / 100);
        }
        const Decimal healBoost = Calculation::GetExHealRate(ap) +
                                  Calculation::GetFieldBoostRate(ap, Game().BattleField->GetFieldAbilityData());
        const Decimal wordBonus =
            (Decimal(GetWordCheckAtkBonus(ap)) * Calculation::GetComboRatio(GetComboCount())).Truncate();
        const Decimal base = Calculation::GetBaseValue(ap);
        const Decimal skillRate = Calculation::GetSkillRateRecovery(&sa, ap),
                      luck = calculation->GetLuckBoostRate(&sa, ap);
        heal = (base + wordBonus) * skillRate * healBoost * buffRate * kinRate * abilityBonus * luck;
        if (BattleLog::IsOn()) {
            BattleLog::Sums({{"attack", base}, {"for words", wordBonus}});
            BattleLog::Factors({{"skill", skillRate},
                                {"abilities", healBoost},
                                {"buffs", buffRate},
                                {"deck", abilityBonus},
                                {"luck", luck}});
        }
    }
    // A heal gives at least 1. The limit is applied while the value is still a Decimal, before it
    // is narrowed to 32 bits.
    const int32_t amount = std::min(std::max(heal, Decimal(1)).Ceiling(), Decimal(DamageParam::Limit)).ToInt32();
    if (BattleLog::IsOn()) {
        BattleLog::Factors({{"kin", kinRate}});
        BattleLog::Heal(ap, amount);
    }
    return amount;
}

bool Player::AttackTargetCheck(const SkillAffect* sa, int32_t enemyIndex) {
    if (!sa || !Enemies().IsAliveEnemies()) return false;
    // Any target kind other than a single enemy is checked against all living enemies, and one
    // that fits is enough.
    if (sa->target != Common::AffectTarget::Enemy) return AttackTargetCheck(sa, Enemies().AliveEnemies());
    Enemy* enemy = Enemies().GetEnemyByIndex(enemyIndex);
    // A missing or fallen enemy becomes an empty list, for which the check below answers false.
    return AttackTargetCheck(sa, enemy && enemy->IsAlive() ? std::vector{enemy} : std::vector<Enemy*>{});
}

// A skill may be meant for some elements or races only; then one of them must be there.
bool Player::AttackTargetCheck(const SkillAffect* sa, const std::vector<Enemy*>& enemies) {
    if (!sa || enemies.empty()) return false;
    const auto isRestricted = [](const std::vector<int32_t>& flags) {
        // The first entry is passed over: {1, 0, 0} leaves a skill open to all, {0, 0, 1}
        // restricts it. The guard for an empty list keeps begin() + 1 from running past the end.
        return std::any_of(flags.begin() + (flags.empty() ? 0 : 1), flags.end(), [](int32_t flag) { return flag > 0; });
    };
    if (!isRestricted(sa->target_element) && !isRestricted(sa->target_race)) return true;
    // Element and race are alternatives: an enemy that fits either of them will do.
    return std::any_of(enemies.begin(), enemies.end(), [&](const Enemy* enemy) {
        return Calculation::Marked(sa->target_element, enemy->Element().Value()) == 1 ||
               Calculation::Marked(sa->target_race, enemy->Race()) == 1;
    });
}

// May draw a random number, so ask once per skill and pass the result on. A second call could give
// another count than the one the target list was built with.
int32_t Player::GetSkillHitCount(const SkillAffect& sa, const std::vector<Element>& elements) {
    if (sa.category == SkillCategory::DamageFiveElements && !elements.empty())
        return static_cast<int32_t>(elements.size());
    const int32_t count = sa.count < sa.count_max ? Util::Random::RangeInclusive(sa.count, sa.count_max) : sa.count_max;
    // At least 1, because callers divide the number of targets by it.
    return std::max(count, 1);
}

// Returns one entry per hit, with the same enemy as often as it is struck. The list is empty if
// nobody can be struck.
std::vector<Enemy*> Player::GetTargetEnemies(const SkillAffect& sa, int32_t skillHitCount) {
    std::vector<Enemy*> targets;
    const std::vector<Enemy*> alive = Enemies().AliveEnemies();
    if (sa.IsAllDamageSkill()) {
        // Whole passes one after another: enemies A, B, C and 2 hits give A B C A B C. The volleys
        // and the elements of each pass rely on this order.
        for (int32_t pass = 0; pass < skillHitCount; ++pass) targets.insert(targets.end(), alive.begin(), alive.end());
    } else if (sa.IsRushDamageSkill()) {
        for (int32_t hit = 0; hit < skillHitCount && !alive.empty(); ++hit) {
            // Drawn anew for each hit from the enemies alive at the start, so one enemy may be
            // struck several times and another not at all.
            targets.push_back(alive[Util::Random::Range(0, static_cast<int32_t>(alive.size()))]);
        }
    } else if (Enemy* target = Enemies().GetTargetEnemy(); target && target->IsAlive()) {
        // All hits go to the current target, including those after the one that fells it.
        targets.assign(skillHitCount, target);
    }
    return targets;
}

std::vector<DamageParam> Player::GetDamageParams(AttackParam* ap, const std::vector<Enemy*>& targets,
                                                 const SkillAffect& sa, const Attackers& setCharaList, int32_t hitCount,
                                                 const std::vector<Element>& element) {
    // Extra critical chance, given only to rush skills and only through the leader's ability.
    int32_t addRate = 0;
    if (sa.IsRushDamageSkill() && ap) {
        const auto leader = Party().GetRelationLeader(ap);
        if (const auto affect = PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType::BeastCriticalRush, *ap->charaData,
                                                                         leader.get())) {
            // Scaled by the leader's luck and rounded up: a rate of 10 and a luck boost of 1.25
            // make 13.
            addRate = (Decimal(affect->criticalRate) *
                       Common::CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), leader->Luck(), leader->Rarity()))
                          .Ceiling()
                          .ToInt32();
        }
    }
    // An all-enemy skill strikes in passes over all enemies, every other one target by target; each pass or target of a
    // five-element skill has its own element.
    const bool isAll = sa.IsAllDamageSkill();
    const size_t perPass = isAll && hitCount > 0 ? targets.size() / hitCount : 1;
    std::vector<DamageParam> params;
    for (size_t i = 0; i < targets.size(); ++i) {
        // With 3 enemies per pass, entry 4 belongs to pass 1 and takes the second element.
        const size_t pass = perPass > 0 ? i / perPass : 0;
        const bool hasElement = sa.category == SkillCategory::DamageFiveElements && pass < element.size();
        // One draw per entry, in the order of targets. Changing the order or leaving one out would
        // shift all later draws.
        const bool isCritical = IsCriticalHit(ap, addRate);
        params.push_back(
            CalcFixedDamage(ap, ap, *targets[i], &sa, isCritical, setCharaList, hasElement ? &element[pass] : nullptr));
    }
    return params;
}

// The one place where a worked-out blow of a card is applied: it tells the enemies, counts the
// attack for the card and starts the damage display. It does not wait for that display; a caller
// that needs its end passes onFinished.
void Player::HitDamage(const AttackerPtr& ap, const SkillAffect* sa, Enemy& enemy, const DamageParam& dp,
                       std::function<void()> onFinished) {
    Enemies().OnPlayerAttackHit(enemy);
    if (ap) Game().AbilityController->AttackCount(ap->charaData->param.get());
    StartRoutine(Enemies().PlayDamage(ap, sa && sa->IsAllDamageSkill(), enemy.Index(), dp, std::move(onFinished)));
    // Added up as the hit lands, not when its display ends. Blows of 0 damage count as hits too.
    dispTotalDamage += dp.damage;
    ++dispTotalCount;
}

}  // namespace Ivra::Scenes::Battle
