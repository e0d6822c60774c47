/*
 * Works out the factors and bonuses that make up an attack or a heal, from the card, its skill,
 * abilities and buffs, the party's hit points and the enemy. Percentages become decimals first,
 * and amounts that end as whole numbers are rounded up once, at their last step. Factors are
 * neutral at 1 and bonuses or offsets at 0, which is also what a missing skill or an unmet
 * condition mostly yields. Cards and enemies are only read, so the order of calls does not matter
 * here.
 */
#include "battle/damage/Calculation.h"

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/FieldUtil.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/GameManager.h"
#include "battle/party/PlayerManager.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/HitPoint.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityAffects;
using Common::AbilityType;
using Common::BuffCategory;
using Common::CharaLuck;
using Common::SkillAffect;
using Common::SkillCategory;
using Engine::Decimal;

namespace {

// Master values are percentages: 130 is a factor of 1.3, or an offset of 0.3.
Decimal Percent(int32_t value) { return Decimal(value) / 100; }
// A value below 100 gives a negative offset: 70 becomes -0.3 and lowers the sum it is added to.
Decimal Offset(int32_t value) { return Decimal(value - 100) / 100; }

// An exponent of 0 gives 1, so a boost that counts something is neutral while the count is zero.
Decimal Power(const Decimal& base, int32_t exponent) {
    Decimal product = 1;
    for (int32_t i = 0; i < exponent; ++i) product *= base;
    return product;
}

// An affect's condition on the party's hit points in percent: at least so many, or with a range below 1 at most.
bool IsInHpRange(const AbilityAffect& affect, const Decimal& percent) {
    // A range of 50 asks for at least 50 percent, -30 for at most 30, and 0 is met only when no
    // hit points are left.
    const int32_t range = affect.dBoostHpRange;
    return range < 1 ? percent <= Decimal(std::abs(range)) : percent >= Decimal(range);
}

template <class Visit>
void EachLeaderAffect(const Common::CharaData* leader, AbilityType type, const AttackParam* ap, const Visit& visit) {
    if (!leader || !leader->leaderAbility || !ap) return;
    for (const auto& affect : leader->leaderAbility->GetAffects(type)) {
        // The ability is the leader's, but the card that acts must be its target. Without a
        // leader, leader ability or card, nothing is visited.
        if (AbilityController::CheckAbilityTarget(*affect, *ap->charaData)) visit(*affect);
    }
}

}  // namespace

int64_t Calculation::GetDamageRatio(const AttackParam* ap, const SkillAffect& sa, const Enemy& enemy, bool isRemainHp) {
    // The share is taken from what the enemy has left or from its maximum. Rounding up keeps a
    // small share from vanishing: 10 percent of 1001 is 100.1 and becomes 101.
    const int64_t base = isRemainHp ? enemy.Hp().Hp() : enemy.Hp().MaxHp();
    return (Decimal(base) * Percent(sa.WordRate(GetWordLength(ap)))).Ceiling().ToInt64();
}

Decimal Calculation::GetElementRate(int32_t compare) {
    // Only the sign of the comparison matters: an advantage doubles, a tie leaves 1 and a
    // disadvantage halves.
    if (compare >= 1) return 2;
    return compare == 0 ? Decimal(1) : Decimal::Scaled(5, 1);
}

Decimal Calculation::GetComboRatio(int32_t comboCount) {
    // The first combo adds nothing and each further one a tenth, so 4 combos give 1.3. A count of
    // 0 is held at 1 instead of falling below it.
    return Decimal(1) + Decimal::Scaled(1, 1) * std::max(comboCount - 1, 0);
}

int32_t Calculation::GetBaseValue(const AttackParam* ap) {
    if (!ap) return 100;
    // The combo is already in this value: an attack of 1001 at a ratio of 1.1 gives 1101.1,
    // rounded up to 1102.
    return (Decimal(ap->charaData->TotalAtk()) * ap->comboRatio).Ceiling().ToInt32();
}

Decimal Calculation::GetBaseAtkBoostRate(const AttackParam& attacker, int32_t wordLength,
                                         const std::shared_ptr<Common::AbilityData>& leaderAbilityData,
                                         const Common::AbilityDatas& abilityDatas) {
    Common::AbilityDatas abilities = abilityDatas;
    // Added to a copy, so the caller's list stays as it was. A missing leader ability goes in as
    // null and is skipped in the loop.
    abilities.push_back(leaderAbilityData);
    Decimal rate = 1;
    for (const auto& ability : abilities) {
        if (!ability) continue;
        for (const auto& affect : ability->abilityAffect()) {
            const bool isHit =
                (affect->type == AbilityType::ExtraKotobaBoostTheme && attacker.IsActivateTheme(affect->wordThemeId)) ||
                (affect->type == AbilityType::ExtraKotobaBoostLength && wordLength >= affect->wordMin);
            // Boosts add up instead of multiplying: 130 and 120 together give 1.5, not 1.56.
            if (isHit) rate += Offset(affect->dBoostValue);
        }
    }
    return rate;
}

int32_t Calculation::GetAtackUpBonus(const AttackParam& attacker, const AbilityAffects& affects,
                                     const WordResults& result, int32_t comboCount, const Attackers& attackers) const {
    int32_t bonus = 0;
    for (const auto& affect : affects) {
        // An affect that is not meant for this card is dropped before its kind is looked at, so
        // the bonus methods below need not ask again.
        if (!AbilityController::CheckAbilityTarget(*affect, *attacker.charaData)) continue;
        switch (affect->type) {
            case AbilityType::DeckAtkUpWord:
                bonus += GetDeckAtkUpWordBonus(attacker, *affect, result);
                break;
            case AbilityType::DeckAtkUpCombo:
                bonus += GetDeckAtkUpComboBonus(attacker, *affect, comboCount);
                break;
            case AbilityType::DeckAtkUpElement:
                bonus += GetDeckAtkUpElementBonus(attacker, *affect, result, attackers);
                break;
            case AbilityType::FuryBoost:
                bonus += GetFuryBoostBonus(attacker, *affect);
                break;
            default:
                break;
        }
    }
    return bonus;
}

int32_t Calculation::GetFuryBoostBonus(const AttackParam& attacker, const AbilityAffect& af) {
    // A flat amount per hit suffered, up to a limit: 5 hits with a limit of 3 and 200 per hit give
    // 600.
    return std::min(attacker.charaData->damageCount, af.conditionNum) * af.atkUp;
}

int32_t Calculation::GetDeckAtkUpWordBonus(const AttackParam& attacker, const AbilityAffect& af,
                                           const WordResults& result) const {
    // Compared in UTF-16 because a search through UTF-8 bytes could match a byte that two
    // different letters share. One of the letters in one of the words is enough, and more hits add
    // nothing.
    const std::u16string letters = Engine::ToUtf16(af.conditionSpecificWord);
    const bool isHit = std::any_of(result.begin(), result.end(), [&](const auto& word) {
        return Engine::ToUtf16(word->str()).find_first_of(letters) != std::u16string::npos;
    });
    return isHit ? (Decimal(attacker.charaData->baseAtk) * af.atkUp / 100).Ceiling().ToInt32() : 0;
}

int32_t Calculation::GetDeckAtkUpComboBonus(const AttackParam& attacker, const AbilityAffect& af,
                                            int32_t comboCount) const {
    const Decimal rate = dataRepository.GetAbilityComboBoostData(af.conditionCombo, comboCount);
    // The table gives a whole factor, so 1 is taken off to leave the extra part: 1.2 on a base of
    // 1000 is a bonus of 200.
    return (Decimal(attacker.charaData->baseAtk) * (rate - 1)).Ceiling().ToInt32();
}

// All the elements that the ability names must turn up among the cards of the turn's words.
int32_t Calculation::GetDeckAtkUpElementBonus(const AttackParam& attacker, const AbilityAffect& af,
                                              const WordResults& result, const Attackers& attackers) const {
    std::array<bool, 8> isPresent{};
    for (const auto& word : result) {
        // Goes through the slots that the word covers and looks for the card in each. Slots in two
        // crossing or repeated words do no harm, as an element is merely marked as present.
        for (int32_t slot = word->start; slot < word->start + word->length; ++slot) {
            const auto found = std::find_if(attackers.begin(), attackers.end(),
                                            [slot](const auto& ap) { return ap && ap->wordIndex == slot; });
            // Marked answers 0 beyond the end of attrs, so with at most eight entries there the
            // index stays inside the array.
            if (found != attackers.end() && Marked(af.attrs, (*found)->element) == 1)
                isPresent[(*found)->element] = true;
        }
    }
    const auto needed = std::count(af.attrs.begin(), af.attrs.end(), 1);
    // Comparing the counts is enough, because only elements that are asked for get marked. If two
    // are needed, cards of the first, first and second element make 2 and pass; two of the first
    // make 1 and fail. With none needed the bonus is given.
    if (std::count(isPresent.begin(), isPresent.end(), true) < needed) return 0;
    return (Decimal(attacker.charaData->baseAtk) * af.atkUp / 100).Ceiling().ToInt32();
}

Decimal Calculation::GetSkillRate(const SkillAffect* sa, const AttackParam* ap, const Common::CharaData* leader,
                                  int32_t aliveEnemyNum) {
    if (!sa) return 1;
    const Decimal base = Percent(sa->WordRate(GetWordLength(ap)));
    const Decimal convergence = GetConvergentRate(*sa, ap, leader);
    // Convergence works only against one or two enemies. With a base of 1.5 and a convergence of
    // 0.4, two enemies give 1.5 x 1.2 = 1.8 and one gives 1.5 x 1.4 = 2.1.
    if (aliveEnemyNum > 2 || convergence <= 0) return base;
    return base * (Decimal(1) + GetFixConvergentRate(convergence, aliveEnemyNum));
}

Decimal Calculation::GetConvergentRate(const SkillAffect& sa, const AttackParam* ap, const Common::CharaData* leader) {
    Decimal rate = sa.category == SkillCategory::DamageConvergence ? Percent(sa.ex_rate) : Decimal(0);
    if (!sa.IsAllDamageSkill()) return rate;
    EachLeaderAffect(leader, AbilityType::DragonDamageConvergence, ap, [&](const AbilityAffect& affect) {
        const Decimal value =
            Decimal(affect.dBoostValue) * CharaLuck::GetLuckBoostLeaderRate(affect.luckBoost.get(), *leader) / 100;
        // The highest rate wins and nothing is summed, so a leader can raise the skill's own
        // convergence but not lower it. Skills that do not strike all enemies have returned before
        // this.
        rate = std::max(rate, value);
    });
    return rate;
}

Decimal Calculation::GetFixConvergentRate(const Decimal& baseRate, int32_t enemyNum) {
    // The share is 0 for three or more enemies, a half for two and 1 for one. Without the cap, no
    // enemies would give 1.5.
    return baseRate * std::min(Decimal(1), Decimal(3 - std::min(enemyNum, 3)) * Decimal::Scaled(5, 1));
}

Decimal Calculation::GetSkillRateRecovery(const SkillAffect* sa, const AttackParam* ap) {
    return sa && ap ? Percent(sa->WordRate(ap->wordLength)) : Decimal(1);
}

bool Calculation::IsValidExType(int32_t exType, const Enemy& enemy) {
    return IsValidExType(exType, enemy.Element().Value(), enemy.Race());
}

bool Calculation::IsValidExType(int32_t exType, int32_t elem, int32_t race) {
    // Races and elements share one numbering, with elements moved up by 7, so element 2 is asked
    // for as 9. Values below 1 mean no target; without that check, 0 would match a race of 0.
    return exType >= 1 && (exType == race || exType == elem + 7);
}

Decimal Calculation::GetExSkillRate(const SkillAffect* sa, const Enemy& enemy) {
    return sa && IsValidExType(sa->ex_type, enemy) ? Decimal(1) + Offset(sa->ex_rate) : Decimal(1);
}

Decimal Calculation::GetSkillBoostRate(const SkillAffect* sa, const AttackParam* ap, const HitPoint& playerHp,
                                       const Attackers& setCharaList) {
    if (!sa) return 1;
    const auto hpShare = [&] {
        // A maximum of 0 counts as an empty share, which avoids a division by zero.
        return playerHp.CurrentMaxHp() > 0 ? Decimal(playerHp.Hp()) / playerHp.CurrentMaxHp() : Decimal(0);
    };
    switch (sa->category) {
        case SkillCategory::BoostHpMin:
            // Grows as hit points are lost: at a quarter left and a rate of 80 the factor is 1 +
            // 0.75 x 0.8 = 1.6. The next case grows the other way and gives 1.2 there.
            return Decimal(1) + (Decimal(1) - hpShare()) * sa->boost_hp_rate / 100;
        case SkillCategory::BoostHpMax:
            return Decimal(1) + hpShare() * sa->boost_hp_rate / 100;
        case SkillCategory::BoostHpKeepMax:
            // The share must lie above the target, so exactly 80 percent fails a target of 80. The
            // rate is the whole factor here, 150 for 1.5, and not an addition to 1.
            return hpShare() > Percent(sa->boost_hp_target) ? Percent(sa->boost_hp_rate) : Decimal(1);
        case SkillCategory::BoostExeCuteNum: {
            if (!ap || !ap->ActiveSkill()) return 1;
            const auto& uses = ap->charaData->useSkillCountDictionary;
            const auto used = uses.find(ap->ActiveSkill()->id);
            // A skill that is not in the dictionary counts as unused and gives 1. At a rate of 120
            // and a limit of 3, five uses give 1.2 x 1.2 x 1.2 = 1.728.
            return Power(Percent(sa->boost_act_num_rate),
                         std::min(used == uses.end() ? 0 : used->second, sa->boost_act_num_rate_max));
        }
        case SkillCategory::BoostSameTribe: {
            if (!ap) return 1;
            const auto species = [](const AttackParam& attacker) {
                return attacker.charaData->param->master()->species;
            };
            // The card itself is left out by its address, so another card with the same data still
            // counts. Two others of its species at a rate of 110 give 1.21.
            const auto kin = std::count_if(setCharaList.begin(), setCharaList.end(), [&](const AttackerPtr& other) {
                return other && other.get() != ap && other->charaData && species(*other) == species(*ap);
            });
            return Power(Percent(sa->boost_same_species_rate), static_cast<int32_t>(kin));
        }
        default:
            return 1;
    }
}

Decimal Calculation::GetLuckBoostRate(const SkillAffect* sa, const AttackParam* ap) const {
    if (!sa || !ap) return 1;
    const auto table = dataRepository.GetSkillOptionData(sa->boost_luck_id);
    return CharaLuck::GetLuckBoostRate(table.get(), ap->charaData->Luck(), ap->charaData->Rarity());
}

Decimal Calculation::GetDamageBuffRate(const AttackParam* ap) {
    if (!ap) return 1;
    const Common::BuffList& buffs = ap->charaData->buffList;
    // The two categories multiply: 120 and 110 make 1.32.
    return Percent(buffs.GetBuffAffect(BuffCategory::Atk)) * Percent(buffs.GetBuffAffect(BuffCategory::SpecGimmick));
}

Decimal Calculation::GetAbilityBoostRate(const AbilityAffects& abilityAffects, const Enemy& enemy,
                                         const AttackParam& ap, const HitPoint& hitPoint) {
    // Starts from the card's own boost and adds offsets. The affects are used as they come, with
    // no check here of whether this card is their target.
    Decimal rate = ap.boostRate;
    for (const auto& affect : abilityAffects) {
        if (affect->type == AbilityType::DeckFinalAtkUp) rate += GetFinalAtkUpBoostValue(*affect, hitPoint);
        if (affect->type == AbilityType::DeckKiller) rate += GetKillerBoostValue(enemy, *affect, ap);
    }
    // Reductions can bring the sum to 0 or below; it is then held at a hundredth, so the product
    // stays positive.
    return rate > 0 ? rate : Decimal::Scaled(1, 2);
}

Decimal Calculation::GetFinalAtkUpBoostValue(const AbilityAffect& aa, const HitPoint& hitPoint) {
    if (hitPoint.CurrentMaxHp() <= 0) return 0;
    return IsInHpRange(aa, Decimal(hitPoint.Hp()) / hitPoint.CurrentMaxHp() * 100) ? Offset(aa.dBoostValue)
                                                                                   : Decimal(0);
}

Decimal Calculation::GetKillerBoostValue(const Enemy& enemy, const AbilityAffect& aa, const AttackParam& ap) {
    // Element and race count separately, so an enemy that fits both takes the bonus twice. A value
    // of 150 with a luck rate of 1.2 gives 0.6 for one match and 1.2 for two.
    const int32_t matches =
        (IsValidElement(aa, enemy.Element().Value()) ? 1 : 0) + (IsValidSpecies(aa, enemy.Race()) ? 1 : 0);
    if (matches == 0) return 0;
    const Decimal luck = CharaLuck::GetLuckBoostRate(aa.luckBoost.get(), ap.charaData->Luck(), ap.charaData->Rarity());
    return Decimal(aa.killerValue - 100) * luck / 100 * matches;
}

bool Calculation::HasElementKiller(const AbilityAffects& abilityAffects, int32_t element) {
    // Uses the same test as the killer bonus, so it agrees with the part of the rate that comes
    // from the element.
    return std::any_of(abilityAffects.begin(), abilityAffects.end(), [element](const auto& affect) {
        return affect->type == AbilityType::DeckKiller && IsValidElement(*affect, element);
    });
}

bool Calculation::HasSpeiciesKiller(const AbilityAffects& abilityAffects, int32_t species) {
    return std::any_of(abilityAffects.begin(), abilityAffects.end(), [species](const auto& affect) {
        return affect->type == AbilityType::DeckKiller && IsValidSpecies(*affect, species);
    });
}

int32_t Calculation::Marked(const std::vector<int32_t>& flags, int32_t index) {
    // An index outside the list reads as unmarked, so short lists and negative numbers need no
    // check by the callers.
    return index >= 0 && index < std::ssize(flags) ? flags[index] : 0;
}

bool Calculation::IsValidElement(const AbilityAffect& affect, int32_t targetElement) {
    return Marked(affect.attrs, targetElement) == 1;
}

bool Calculation::IsValidSpecies(const AbilityAffect& affect, int32_t targetSpecies) {
    return Marked(affect.races, targetSpecies) == 1;
}

Decimal Calculation::GetDefenseRate(const Common::BuffList& buffs, BuffCategory category, const Decimal& damage) {
    const Common::BuffStatus* buff = buffs.GetBuffStatus(category);
    // A range of 1 or more limits the buff to blows up to that size: with 300, a blow of 500 goes
    // through in full. A range below 1 sets no limit.
    if (!buff || (buff->range >= 1 && damage > buff->range)) return 1;
    const int32_t percent = buffs.GetBuffAffect(category);
    // Defence mirrors the percentage around 100: 130 lets 0.7 through and 80 lets 1.2 through.
    // From 201 the result would turn negative and heal, so it is held at 0.
    return percent >= 201 ? Decimal(0) : Decimal(200 - percent) / 100;
}

Decimal Calculation::GetFieldBoostRate(const AttackParam* attacker, const Common::AbilityData* fieldAbilityData) {
    // Yields an offset and not a factor, so no field means 0. Two fitting affects of 120 give 0.4.
    if (!attacker || !fieldAbilityData) return 0;
    Decimal rate = 0;
    for (const auto& affect : fieldAbilityData->GetAffects(AbilityType::FieldParamUPCharacterCondition)) {
        if (FieldUtil::CheckAbilityAffectTarget(*affect, *attacker->charaData)) rate += Offset(affect->dBoostValue);
    }
    return rate;
}

Decimal Calculation::GetCriticalDamageRate(bool isCritical, const AttackParam* ap, const SkillAffect* sa,
                                           const Common::CharaData* leader) {
    if (!ap || !isCritical) return 1;
    Decimal rate = ap->charaData->TotalCrtDmg();
    // Only rush skills go on to the leader's bonus; other blows keep the card's own critical rate.
    // A criticalUp of 20 at a luck rate of 1.5 adds 0.3.
    if (!sa || !sa->IsRushDamageSkill()) return rate;
    EachLeaderAffect(leader, AbilityType::BeastCriticalRush, ap, [&](const AbilityAffect& affect) {
        rate += Decimal(affect.criticalUp) * CharaLuck::GetLuckBoostLeaderRate(affect.luckBoost.get(), *leader) / 100;
    });
    return rate;
}

Decimal Calculation::GetExHealRate(const AttackParam* ap) {
    if (!ap) return 1;
    const PlayerManager& party = *GameManager::Instance()->playerManager;
    const HitPoint& hp = party.Hp();
    // The condition looks at the full maximum here, not at the one that is in force.
    const Decimal percent = hp.MaxHp() > 0 ? Decimal(hp.Hp()) / hp.MaxHp() * 100 : Decimal(0);
    // As with attacks, the offsets are added to the card's own boost and not multiplied with it.
    Decimal rate = ap->boostRate;
    const auto add = [&](const AbilityAffect& affect) {
        if (affect.type == AbilityType::DeckFinalAtkUp && IsInHpRange(affect, percent))
            rate += Offset(affect.dBoostValue);
    };
    // The card's own abilities count without a target check, while those of the leader below must
    // name this card as a target.
    for (const auto& ability :
         ap->charaData->GetReleasedAbilities(Common::GetAbilityFlags::LimitBonus | Common::GetAbilityFlags::Amulet)) {
        for (const auto& affect : ability->abilityAffect()) add(*affect);
    }
    if (const auto leaderAbility = party.GetRelationLeaderAbility(ap)) {
        for (const auto& affect : leaderAbility->abilityAffect()) {
            if (AbilityController::CheckAbilityTarget(*affect, *ap->charaData)) add(*affect);
        }
    }
    // A sum of 0 or less falls back to the plain amount here, unlike the attack rate, which drops
    // to a hundredth.
    return rate > 0 ? rate : Decimal(1);
}

}  // namespace Ivra::Scenes::Battle
