/*
 * Holds the data that describes an enemy in battle: its figures, its lines, and lists of rules
 * that pair a condition with what it brings about. EnemyBase is the centre and owns these lists by
 * value. The card, the conditions, the patterns and the abilities appear only as ids, which have
 * to be looked up elsewhere, and nothing in these types ensures that such a row exists. An ability
 * is a row of its own, made of a name, a text and its effects.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/master/Wave.h"
#include "engine/reflect/Record.h"

namespace Ivra::Http::Battle {

// A pattern that the enemy follows while the condition holds, and what it says when it changes to it.
struct AcitonCondition {
    int32_t condition_id{};
    int32_t pattern_id{};
    std::string cond_message;
    RECORD(AcitonCondition, condition_id, pattern_id, cond_message)
};

// Built like AcitonCondition but without a message. That the first match wins is said only of
// `action_condition`, so do not assume it for this list.
struct AbilityCondition {
    int32_t condition_id{};
    int32_t ability_id{};
    RECORD(AbilityCondition, condition_id, ability_id)
};

// An enemy looks like the card `card_id`, and has that card's element and race. In everything that it says, a line feed
// starts a new speech bubble.
struct EnemyBase {
    int32_t base_id{};
    int32_t card_id{};
    // The enemy's own values, not those of its card; there is no second figure for growth by
    // level, as CardBase has with `max_hp`.
    int32_t hp{};
    int32_t atk{};
    int32_t fix_def{};
    // The order is part of the data: if the first and the third condition both hold, the first
    // one's pattern is followed. An entry that holds at all times hides those after it, so it
    // belongs at the end.
    std::vector<AcitonCondition> action_condition;  // the first that holds is followed
    std::vector<AbilityCondition> ability_condition;
    std::vector<DungeonWordsCondition> words_condition;
    int32_t turn{};
    // Here each of six bad statuses has a field of its own, while the `resist` list of an ability
    // finds its rates by the status's number.
    int32_t resist_poison_rate{};
    int32_t resist_bind_rate{};
    int32_t resist_confuse_rate{};
    int32_t resist_runaway_rate{};
    int32_t resist_sleep_rate{};
    int32_t resist_missskill_rate{};
    // One line feed in the text makes two speech bubbles, two make three.
    std::string enemy_entry;
    std::string enemy_normal_atk;
    std::string enemy_dead;
    std::vector<std::string> messages;
    std::vector<ConditionBgm> condition_bgm;
    RECORD(EnemyBase, base_id, card_id, hp, atk, fix_def, action_condition, ability_condition, words_condition, turn,
           resist_poison_rate, resist_bind_rate, resist_confuse_rate, resist_runaway_rate, resist_sleep_rate,
           resist_missskill_rate, enemy_entry, enemy_normal_atk, enemy_dead, messages, condition_bgm)
};

// One standing effect of an enemy's ability: a card's ability effect without what only cards have.
struct EnemyAbilityDetail {
    // Read this first, as it tells which other fields count. The rest may still stand at 0, which
    // is not neutral for a boost or killer, where 100 is.
    int32_t type{};
    int32_t target{};
    int32_t attr{};
    // Indexed by the element's number: element 3 is at `attrs[3]`, so the list needs at least four
    // entries for it. It starts out empty, so check its size before reading.
    std::vector<int32_t> attrs;
    int32_t race{};
    std::vector<int32_t> races;
    std::string targetLine;
    std::string targetTxt;
    int32_t targetCard{};
    int32_t targetRare{};
    int32_t buffTurnNum{};
    int32_t atkUp{};
    int32_t hpUp{};
    int32_t dBoostHpRange{};
    int32_t dBoostValue{};
    // In percent: 150 turns 200 into 300.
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
    int32_t enhanceSkillId{};
    int32_t enhanceSkillValue{};
    int32_t enhanceAbilityId{};
    int32_t enhanceAbilityValue{};
    int32_t eraseBadsRate{};
    std::vector<int32_t> erase;
    std::vector<int32_t> resist;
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
    // Shares its field names with AbilityDetail but not its type. Neither derives from the other,
    // so an effect meant for both needs its field in both structs and both lists.
    RECORD(EnemyAbilityDetail, type, target, attr, attrs, race, races, targetLine, targetTxt, targetCard, targetRare,
           buffTurnNum, atkUp, hpUp, dBoostHpRange, dBoostValue, killerValue, dGuardRate, dGuardRange, dGuardCount,
           dGuardValue, recValue, recValue2, recAddValue, recUpValue, recUpCount, gutsRate, gutsCount, barriRate,
           barriCount, gummickResistValue, enhanceSkillId, enhanceSkillValue, enhanceAbilityId, enhanceAbilityValue,
           eraseBadsRate, erase, resist, counterRate, counterType, reflectRate, reflectValue, extensionRate,
           extensionValue, wordMin, wordInitialValue, wordThemeId, wordSpecificWord, wordBoostValue, wordRecValue,
           rewardUpRate, rewardUpType, invocationRate)
};

struct EnemyAbilityBase {
    int32_t uniq_id{};
    std::string name;
    std::string text;
    // One ability can combine several effects, each with its own `type` and `target`.
    std::vector<EnemyAbilityDetail> ability_detail;
    RECORD(EnemyAbilityBase, uniq_id, name, text, ability_detail)
};

}  // namespace Ivra::Http::Battle
