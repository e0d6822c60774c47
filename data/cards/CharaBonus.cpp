// What abilities add to a battle character, and whom they are meant for.

#include <algorithm>
#include <numeric>

#include "api/master/Card.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/SkillData.h"
#include "engine/base/Utf.h"

namespace Ivra::Scenes::Common {

using Battle::AbilityTargets;
using Battle::BadStateType;
using Engine::Decimal;

// Bonuses join this as fractions, because GetAddCriticalDamage divides its percentages by 100,
// while the critical rate is summed in whole numbers.
const Decimal CharaData::DefaultCriticalDmg = Decimal::Scaled(15, 1);

namespace {

// How an effect raises a value.
enum class Growth {
    None,
    Fixed,           // by its number
    FixedByCount,    // by its number for each of the deck's cards that it accepts
    Percent,         // by so many percent
    PercentByCount,  // the same for each such card
    PercentByWave,   // the same for each wave
};

// AtkGrowth and HpGrowth both fall back to this for the types they don't list, so a type listed
// here raises attack and hit points alike. None makes GetAddAtk and GetAddHp return 0.
Growth BothGrowth(AbilityType type) {
    switch (type) {
        case AbilityType::DeckParamUp:
            return Growth::Fixed;
        case AbilityType::DeckParamUp2:
            return Growth::FixedByCount;
        case AbilityType::DeckParamUp3:
        case AbilityType::DeckParamUp6:
        case AbilityType::DeckParamUp7:
            return Growth::Percent;
        case AbilityType::DeckParamUp4:
        case AbilityType::DeckParamUp5:
            return Growth::PercentByCount;
        case AbilityType::DeckParamWaveUp1:
            return Growth::PercentByWave;
        default:
            return Growth::None;
    }
}

Growth AtkGrowth(AbilityType type) {
    switch (type) {
        case AbilityType::DeckAtkUp:
            return Growth::Fixed;
        case AbilityType::DeckAtkUp2:
            return Growth::FixedByCount;
        case AbilityType::DeckAtkUp3:
        case AbilityType::DeckAtkUp6:
            return Growth::Percent;
        case AbilityType::DeckAtkUp4:
        case AbilityType::DeckAtkUp5:
            return Growth::PercentByCount;
        default:
            return BothGrowth(type);
    }
}

Growth HpGrowth(AbilityType type) {
    switch (type) {
        case AbilityType::DeckHpUp:
            return Growth::Fixed;
        case AbilityType::DeckHpUp2:
            return Growth::FixedByCount;
        case AbilityType::DeckHpUp3:
        case AbilityType::DeckHpUp6:
            return Growth::Percent;
        case AbilityType::DeckHpUp4:
        case AbilityType::DeckHpUp5:
            return Growth::PercentByCount;
        default:
            return BothGrowth(type);
    }
}

// What comes back depends on the growth: for the fixed kinds a factor still to be multiplied by
// the effect's number, for the percent kinds a share of the base value. With a value of 10, a
// boost of 1.5 and 3 counted cards, FixedByCount gives 4.5 and PercentByCount 0.45.
Decimal Rate(Growth growth, int32_t value, const Decimal& luckBoost, int32_t countInDeck) {
    switch (growth) {
        case Growth::None:
            return 0;
        case Growth::Fixed:
            return luckBoost;
        case Growth::FixedByCount:
            return luckBoost * countInDeck;
        case Growth::PercentByCount:
            return luckBoost * value * countInDeck / 100;
        case Growth::Percent:
        // This is the share for a single wave; GetAddAtk and GetAddHp bring in the number of
        // waves.
        case Growth::PercentByWave:
            return luckBoost * value / 100;
    }
    return 0;
}

// Rounds towards the higher number, so 27.5 becomes 28 and the smallest positive bonus still adds
// 1.
int32_t RoundUp(const Decimal& value) { return value.Ceiling().ToInt32(); }

int32_t CountInDeck(Growth growth, const AbilityAffect& affect, const CharaDatas& cards) {
    const bool isCounted = growth == Growth::FixedByCount || growth == Growth::PercentByCount;
    return isCounted ? AbilityTargets::CheckAbilityConditionNumInDeck(affect, cards) : 0;
}

int32_t CountWaves(const AbilityAffect& affect, int32_t wave) {
    // At most conditionNum - 1 waves count, and never fewer than 0: with a conditionNum of 4, wave
    // 2 counts 2 and wave 9 counts 3, and a conditionNum of 0 counts none.
    return std::max(std::min(wave, affect.conditionNum - 1), 0);
}

bool AsksForNothing(const std::vector<int32_t>& flags) {
    // An empty list and one of zeros both sum to 0 and set no condition. The 64-bit start value
    // keeps the sum from overflowing.
    return std::accumulate(flags.begin(), flags.end(), int64_t{0}) <= 0;
}

// An element or race that the list doesn't know is accepted.
bool IsAccepted(const std::vector<int32_t>& flags, int32_t index) {
    // The order matters: index is above 0 by the time it is cast and below the size by the time it
    // is used. With flags {0, 1, 0}, index 1 is accepted, 2 refused and 3 accepted.
    return index <= 0 || static_cast<size_t>(index) >= flags.size() || flags[index] != 0;
}

}  // namespace

// The base value stays untouched and each kind of bonus has its own slot, so one kind can be
// worked out again without disturbing the others.
int32_t CharaData::TotalAtk() const { return std::accumulate(BonusAtkUp.begin(), BonusAtkUp.end(), baseAtk); }

int32_t CharaData::TotalHp() const { return std::accumulate(BonusHpUp.begin(), BonusHpUp.end(), baseHp); }

int32_t CharaData::TotalCrtRate() const {
    return std::accumulate(BonusCrtRate.begin(), BonusCrtRate.end(), DefaultCriticalRate);
}

Decimal CharaData::TotalCrtDmg() const {
    return std::accumulate(BonusCrtDmg.begin(), BonusCrtDmg.end(), DefaultCriticalDmg);
}

void CharaData::ResetAbilityParamBonus(ParamBonusType kind) {
    const auto index = static_cast<size_t>(kind);
    BonusAtkUp[index] = BonusHpUp[index] = BonusCrtRate[index] = 0;
    BonusCrtDmg[index] = 0;
}

void CharaData::ResetAbilityStatusUp(CharaData& target) {
    using enum Common::ParamBonusType;
    for (const auto kind : {leader, normal, others, wave}) target.ResetAbilityParamBonus(kind);
}

void CharaData::SetLeaderAbilityStatusUp(const CharaData* leader, CharaData& target, const CharaDatas& cards) {
    // Clearing comes before the early return, so a target whose leader is gone or has no leader
    // ability loses the old bonus. It also lets the method be called again without adding twice.
    target.ResetAbilityParamBonus(ParamBonusType::leader);
    if (!leader || !leader->leaderAbility) return;
    for (const auto& affect : leader->leaderAbility->abilityAffect()) {
        if (!AbilityTypeExtension::IsParamUpType(affect->type) || affect->target != AffectTarget::FriendAll) continue;
        SetAbilityStatusUpAffect(ParamBonusType::leader, *affect, target, cards,
                                 CharaLuck::GetLuckBoostLeaderRate(affect->luckBoost.get(), *leader), 0);
    }
}

void CharaData::SetAbilityStatusUp(CharaData& target, const CharaDatas& cards) {
    target.ResetAbilityParamBonus(ParamBonusType::normal);
    for (const auto& affect : target.GetReleasedAbilityAffects(GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet)) {
        // Effects for FriendAll are passed over here, even for the card that owns them. The rest
        // go to the owner without a target check.
        if (!AbilityTypeExtension::IsParamUpType(affect->type) || affect->target == AffectTarget::FriendAll) continue;
        SetAbilityStatusUpAffect(ParamBonusType::normal, *affect, target, cards,
                                 CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), target.Luck(), target.Rarity()),
                                 0);
    }
}

// Takes the effects as the caller has gathered them, with no filter on type or target side; one
// that raises no value adds 0. The boost goes by the luck and rarity of the receiving card, not of
// the one that owns the ability.
void CharaData::SetOthersAbilityStatusUp(CharaData& target, const CharaDatas& cards, const AbilityAffects& affects) {
    target.ResetAbilityParamBonus(ParamBonusType::others);
    for (const auto& affect : affects) {
        SetAbilityStatusUpAffect(ParamBonusType::others, *affect, target, cards,
                                 CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), target.Luck(), target.Rarity()),
                                 0);
    }
}

void CharaData::SetAbilityStatusUpAffect(ParamBonusType kind, const AbilityAffect& affect, CharaData& target,
                                         const CharaDatas& cards, const Decimal& luckBoost, int32_t wave) {
    // The normal kind holds effects of the target's own abilities, which reach it whatever they
    // ask of a target.
    if (kind != ParamBonusType::normal && !AbilityTargets::CheckAbilityTarget(affect, target, &cards, true)) return;
    const auto index = static_cast<size_t>(kind);
    // Each bonus starts from the base value, not from a total already raised, so the order of the
    // effects doesn't change the sum. Two effects of 10 percent on 1000, with a boost of 1, add
    // 100 each.
    target.BonusAtkUp[index] += GetAddAtk(affect, target.baseAtk, luckBoost, cards, wave);
    target.BonusHpUp[index] += GetAddHp(affect, target.baseHp, luckBoost, cards, wave);
    target.BonusCrtRate[index] += GetAddCriticalRate(affect, luckBoost, cards);
    target.BonusCrtDmg[index] += GetAddCriticalDamage(affect, luckBoost, cards);
}

Decimal CharaData::GetAddAtkRate(const AbilityAffect& affect, const Decimal& luckBoost, int32_t countInDeck) {
    return Rate(AtkGrowth(affect.type), affect.atkUp, luckBoost, countInDeck);
}

Decimal CharaData::GetAddHpRate(const AbilityAffect& affect, const Decimal& luckBoost, int32_t countInDeck) {
    return Rate(HpGrowth(affect.type), affect.hpUp, luckBoost, countInDeck);
}

int32_t CharaData::GetAddAtk(const AbilityAffect& affect, int32_t baseAtk, const Decimal& luckBoost,
                             const CharaDatas& cards, int32_t wave) {
    const Growth growth = AtkGrowth(affect.type);
    if (growth == Growth::None) return 0;
    const Decimal rate = GetAddAtkRate(affect, luckBoost, CountInDeck(growth, affect, cards));
    // The number is boosted first and rounded last: 25 with a boost of 1.1 on 3 cards gives 25 *
    // 3.3 = 82.5, so 83.
    if (growth == Growth::Fixed || growth == Growth::FixedByCount) return RoundUp(affect.atkUp * rate);
    const int32_t added = RoundUp(baseAtk * rate);
    // Attack is rounded for a single wave and then multiplied: a base of 1001, 10 percent, a boost
    // of 1 and 3 waves give 101 * 3 = 303, where GetAddHp gives 301.
    return growth == Growth::PercentByWave ? added * CountWaves(affect, wave) : added;
}

int32_t CharaData::GetAddHp(const AbilityAffect& affect, int32_t baseHp, const Decimal& luckBoost,
                            const CharaDatas& cards, int32_t wave) {
    const Growth growth = HpGrowth(affect.type);
    if (growth == Growth::None) return 0;
    const Decimal rate = GetAddHpRate(affect, luckBoost, CountInDeck(growth, affect, cards));
    if (growth == Growth::Fixed || growth == Growth::FixedByCount) return RoundUp(affect.hpUp * rate);
    // Unlike attack, hit points are rounded after all waves are in.
    return RoundUp(baseHp * rate * (growth == Growth::PercentByWave ? CountWaves(affect, wave) : 1));
}

int32_t CharaData::GetAddCriticalRate(const AbilityAffect& affect, const Decimal& luckBoost, const CharaDatas& cards) {
    switch (affect.type) {
        case AbilityType::DeckCriticalRateUp:
            return RoundUp(affect.criticalRate * luckBoost);
        case AbilityType::DeckCriticalRateUp2:
            return RoundUp(affect.criticalRate * luckBoost *
                           AbilityTargets::CheckAbilityConditionNumInDeck(affect, cards));
        default:
            return 0;
    }
}

// Kept as a fraction without rounding, so 25 with a boost of 1 adds 0.25.
Decimal CharaData::GetAddCriticalDamage(const AbilityAffect& affect, const Decimal& luckBoost,
                                        const CharaDatas& cards) {
    switch (affect.type) {
        case AbilityType::DeckCriticalDamageUp:
            return affect.criticalUp * luckBoost / 100;
        case AbilityType::DeckCriticalDamageUp2:
            return affect.criticalUp * luckBoost * AbilityTargets::CheckAbilityConditionNumInDeck(affect, cards) / 100;
        default:
            return 0;
    }
}

// Both switches are off for a skill, so elements added by abilities help the card to fit, and a
// pollution replaces its element.
bool CharaData::CheckSkillTarget(const SkillAffect& affect) const {
    return CheckTriggerTarget(affect.target_element, affect.target_race, affect.target_group, affect.target_text,
                              affect.target_card, affect.target_rare, false, false);
}

bool CharaData::CheckAbilityTarget(const AbilityAffect& affect, bool isDefaultElement, bool ignorePollution) const {
    std::vector<int32_t> groups;
    for (const auto& group : affect.groups) groups.push_back(group.card_group_id);
    return CheckTriggerTarget(affect.attrs, affect.races, groups, affect.targetTxt, affect.targetCard,
                              affect.targetRare, isDefaultElement, ignorePollution);
}

bool CharaData::CheckTriggerTarget(const std::vector<int32_t>& elements, const std::vector<int32_t>& races,
                                   const std::vector<int32_t>& groups, const std::string& text, int32_t cardId,
                                   int32_t rarity, bool isDefaultElement, bool ignorePollution) const {
    // All conditions have to hold. The first two tests must stay in front, since the checks after
    // them read the master row without asking whether it is there; a character without a card fits
    // nothing.
    return param && param->master() && ElementCheck(elements, isDefaultElement, ignorePollution) && RaceCheck(races) &&
           WordCheck(text) && CharaCheck(cardId) && RarityCheck(rarity) && GroupCheck(groups);
}

bool CharaData::ElementCheck(const std::vector<int32_t>& elements, bool isDefaultElement, bool ignorePollution) const {
    if (AsksForNothing(elements)) return true;
    // A polluted card is judged by the element its letter has now; neither its own element nor
    // added ones are looked at.
    if (!ignorePollution && BadStatus.IsAffectValidated(BadStateType::Pollution)) {
        return IsAccepted(elements, KanaElement());
    }
    // With isDefaultElement the card's own element alone decides, and the abilities aren't asked.
    return IsAccepted(elements, param->master()->element) || (!isDefaultElement && CheckAddElement(elements));
}

bool CharaData::RaceCheck(const std::vector<int32_t>& races) const {
    return AsksForNothing(races) || IsAccepted(races, param->master()->species);
}

bool CharaData::WordCheck(const std::string& text) const {
    // The one-letter string makes this an exact match, so a text of two or more letters fits no
    // card.
    return text.empty() || Engine::ToUtf16(text) == std::u16string(1, param->master()->base_word);
}

bool CharaData::CharaCheck(int32_t cardId) const {
    const int32_t family = param->master()->evolve_base_id;
    // cardId is compared with the base id of the card's family, so any card with this base fits. A
    // number below 1 on either side sets no condition.
    return cardId < 1 || family < 1 || cardId == family;
}

bool CharaData::RarityCheck(int32_t rarity) const {
    const int32_t own = param->master()->rarity;
    return rarity < 1 || own < 1 || rarity == own;
}

bool CharaData::GroupCheck(const std::vector<int32_t>& groups) const {
    if (groups.empty()) return true;
    // One shared group is enough. Unlike with element, race and rarity, a card that has none is
    // refused as soon as some group is asked for.
    return std::ranges::any_of(param->GetAllGroups(),
                               [&](int32_t own) { return std::ranges::find(groups, own) != groups.end(); });
}

bool CharaData::CheckAddElement(const std::vector<int32_t>& elements) const {
    auto added = GetAddElements();
    if (std::ranges::find(added, 1) == added.end()) return false;
    const auto own = static_cast<size_t>(param->master()->element);
    if (own < added.size()) added[own] = 1;
    for (size_t i = 0; i < std::min(added.size(), elements.size()); ++i) {
        if (added[i] == 1 && elements[i] == 1) return true;
    }
    return false;
}

}  // namespace Ivra::Scenes::Common
