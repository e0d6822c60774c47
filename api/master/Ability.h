#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Battle {

struct CardGroup {
    int32_t card_group_id{};
    int32_t card_num{};
    RECORD(CardGroup, card_group_id, card_num)
};

// One standing effect of a card's ability. `type` says what it does, and with it which of the other fields count.
// Boosts and killers are percentages: 100 changes nothing.
struct AbilityDetail {
    int32_t type{};
    int32_t target{};
    int32_t attr{};
    std::vector<int32_t> attrs;  // a flag or a number for each element, at the element's number
    int32_t race{};
    std::vector<int32_t> races;  // the same for races
    std::vector<CardGroup> card_groups;
    std::string targetLine;
    std::string targetTxt;
    int32_t targetCard{};
    int32_t targetRare{};
    int32_t conditionElement{};
    int32_t conditionRace{};
    int32_t conditionNum{};
    int32_t buffTurnNum{};
    std::string conditionSpecificWord;
    int32_t conditionWordMin{};
    int32_t conditionCombo{};
    int32_t abiBoostbyLuck{};
    int32_t atkUp{};
    int32_t hpUp{};
    int32_t dBoostHpRange{};
    int32_t dBoostValue{};
    int32_t killerValue{};
    int32_t dGuardRate{};
    int32_t dGuardRange{};
    int32_t dGuardCount{};
    int32_t dGuardValue{};
    int32_t recValue{};
    int32_t recValue2{};
    int32_t recAddValue{};
    int32_t recUpValue{};
    int32_t recUpCount{};
    int32_t gutsRate{};
    int32_t gutsCount{};
    int32_t barriRate{};
    int32_t barriCount{};
    int32_t gummickResistValue{};
    int32_t core_value{};
    int32_t core_limit{};
    int32_t enhanceSkillId{};
    int32_t enhanceSkillValue{};
    int32_t enhanceAbilityId{};
    int32_t enhanceAbilityValue{};
    int32_t eraseBadsRate{};
    std::vector<int32_t> erase;   // a flag for each bad status, at its number
    std::vector<int32_t> resist;  // a rate for each bad status, at its number
    int32_t counterRate{};
    int32_t counterType{};
    int32_t reflectRate{};
    int32_t reflectValue{};
    int32_t extensionRate{};
    int32_t extensionValue{};
    int32_t wordMin{};
    std::string wordInitialValue;
    int32_t wordThemeId{};
    std::string wordSpecificWord;
    int32_t wordBoostValue{};
    int32_t wordRecValue{};
    int32_t rewardUpRate{};
    int32_t rewardUpType{};
    int32_t invocationRate{};
    int32_t experienceUpRate{};
    int32_t decreasePoisonRate{};
    int32_t criticalRate{};
    int32_t criticalUp{};
    std::string effectName;
    RECORD(AbilityDetail, type, target, attr, attrs, race, races, card_groups, targetLine, targetTxt, targetCard,
           targetRare, conditionElement, conditionRace, conditionNum, buffTurnNum, conditionSpecificWord,
           conditionWordMin, conditionCombo, abiBoostbyLuck, atkUp, hpUp, dBoostHpRange, dBoostValue, killerValue,
           dGuardRate, dGuardRange, dGuardCount, dGuardValue, recValue, recValue2, recAddValue, recUpValue, recUpCount,
           gutsRate, gutsCount, barriRate, barriCount, gummickResistValue, core_value, core_limit, enhanceSkillId,
           enhanceSkillValue, enhanceAbilityId, enhanceAbilityValue, eraseBadsRate, erase, resist, counterRate,
           counterType, reflectRate, reflectValue, extensionRate, extensionValue, wordMin, wordInitialValue,
           wordThemeId, wordSpecificWord, wordBoostValue, wordRecValue, rewardUpRate, rewardUpType, invocationRate,
           experienceUpRate, decreasePoisonRate, criticalRate, criticalUp, effectName)
};

// An ability of a card, an amulet, a piece of equipment, a limit bonus or a stage field.
struct AbilityBase {
    int32_t uniq_id{};
    std::string name;
    std::string text;  // "{0}", "{1}" stand for the values that grow with luck
    std::string luck_text;
    std::vector<AbilityDetail> ability_detail;
    RECORD(AbilityBase, uniq_id, name, text, luck_text, ability_detail)
};

// The value holds from its luck level until the next step.
struct AbilityOptionElement {
    int32_t luck_lv{};
    int32_t value{};
    RECORD(AbilityOptionElement, luck_lv, value)
};

// How a card's luck strengthens an ability, by rarity. A rarity without steps leaves the ability asleep.
struct AbilityOptionBase {
    int32_t boost_id{};
    std::vector<AbilityOptionElement> rarity3;
    std::vector<AbilityOptionElement> rarity4;
    std::vector<AbilityOptionElement> rarity5;
    std::vector<AbilityOptionElement> rarity6;
    RECORD(AbilityOptionBase, boost_id, rarity3, rarity4, rarity5, rarity6)
};

// The factor, in percent, that an ability has at one combo count.
struct AbilityComboBoostBase {
    int32_t boost_id{};
    int32_t lv{};
    int32_t rare1{};
    RECORD(AbilityComboBoostBase, boost_id, lv, rare1)
};

// One level of a limit bonus, an ability that a card can buy beyond its normal growth.
struct LimitBonusBase {
    int32_t limit_bonus_id{};
    int32_t ability_id{};
    int32_t point{};
    int32_t level{};
    bool evolved_release_flag{};
    RECORD(LimitBonusBase, limit_bonus_id, ability_id, point, level, evolved_release_flag)
};

// How far one owned card has come with one of its limit bonuses.
struct LimitBonus {
    int32_t limit_bonus_id{};
    int32_t ability_id{};
    bool is_get{};
    int32_t level{};
    int32_t max_level{};
    RECORD(LimitBonus, limit_bonus_id, ability_id, is_get, level, max_level)
};

}  // namespace Ivra::Http::Battle
