#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Battle {

// One effect of a card's skill. `type` says what it does, and with it which of the other fields count.
struct SkillDetail {
    int32_t type{};
    int32_t target{};
    std::vector<int32_t> targetAttrs;  // a flag for each element, at the element's number
    std::vector<int32_t> targetRaces;  // the same for races
    int32_t targetSkill{};
    std::string targetLine;
    std::string targetTxt;
    int32_t targetCard{};
    int32_t targetRare{};
    std::vector<int32_t> targetGroup;
    int32_t element{};
    int32_t ex_type{};
    int32_t ex_rate{};
    int32_t word2_val{};
    int32_t word3_val{};  // for words of any length that has no value of its own
    int32_t word4_val{};
    int32_t word5_val{};
    int32_t word6_val{};
    int32_t word7_val{};
    int32_t recovery_val{};
    int32_t inc_rec_target{};
    int32_t inc_rec_rate{};
    std::vector<int32_t> is_erase;  // a flag for each bad status, at its number
    int32_t activate_hp_ratio{};
    int32_t activate_theme_no{};
    int32_t activate_combo_cnt{};
    int32_t activate_word_cnt{};
    int32_t activate_ability_id{};
    int32_t buff_turn_num{};
    int32_t buff_atk_add_rate{};
    int32_t buff_decre_damage_rate{};
    int32_t buff_hp_recovery_rate{};
    int32_t buff_attract_rate{};
    int32_t add_bad_stat_type{};
    int32_t add_bad_stat_rate{};
    int32_t add_bad_stat_turn{};
    int32_t add_bad_stat_target{};
    int32_t add_bad_stat_effect_value{};
    std::vector<int32_t> add_bad_stat_ids;
    int32_t boost_hp_rate{};
    int32_t boost_hp_target{};
    int32_t boost_act_num_rate{};
    int32_t boost_act_num_rate_max{};
    int32_t boost_same_species_rate{};
    int32_t boost_luck_rate{};  // no rate: the id of a row of "skill_luck_boosts"
    int32_t inst_death_active_hp{};
    int32_t inst_death_active_rate{};
    int32_t hp_drain_rate{};
    int32_t count{};
    int32_t count_max{};
    int32_t is_reselect{};
    int32_t skill_effect_id{};
    int32_t extra_effect_id{};
    int32_t gimmick_min{};
    std::string gimmick_specific_word;
    RECORD(SkillDetail, type, target, targetAttrs, targetRaces, targetSkill, targetLine, targetTxt, targetCard,
           targetRare, targetGroup, element, ex_type, ex_rate, word2_val, word3_val, word4_val, word5_val, word6_val,
           word7_val, recovery_val, inc_rec_target, inc_rec_rate, is_erase, activate_hp_ratio, activate_theme_no,
           activate_combo_cnt, activate_word_cnt, activate_ability_id, buff_turn_num, buff_atk_add_rate,
           buff_decre_damage_rate, buff_hp_recovery_rate, buff_attract_rate, add_bad_stat_type, add_bad_stat_rate,
           add_bad_stat_turn, add_bad_stat_target, add_bad_stat_effect_value, add_bad_stat_ids, boost_hp_rate,
           boost_hp_target, boost_act_num_rate, boost_act_num_rate_max, boost_same_species_rate, boost_luck_rate,
           inst_death_active_hp, inst_death_active_rate, hp_drain_rate, count, count_max, is_reselect, skill_effect_id,
           extra_effect_id, gimmick_min, gimmick_specific_word)
};

// What a card does when a formed word sets it off. The first effect is the main one.
struct SkillBase {
    int32_t uniq_id{};
    std::string name;
    std::string name_ex;
    std::string text;
    std::string speak;
    std::vector<SkillDetail> skill_detail;
    RECORD(SkillBase, uniq_id, name, name_ex, text, speak, skill_detail)
};

struct SkillEffectBase {
    int32_t effect_id{};
    std::string effect_name;  // "_drm_", "_unq" and "_dcl_" in the name choose how the battle plays it
    RECORD(SkillEffectBase, effect_id, effect_name)
};

// A visual effect with up to eight sounds.
struct SkillEffectSetBase {
    int32_t skill_effect_set_id{};
    int32_t effect_id{};
    int32_t se_id1{};
    int32_t se_delay_time1{};
    int32_t se_id2{};
    int32_t se_delay_time2{};
    int32_t se_id3{};
    int32_t se_delay_time3{};
    int32_t se_id4{};
    int32_t se_delay_time4{};
    int32_t se_id5{};
    int32_t se_delay_time5{};
    int32_t se_id6{};
    int32_t se_delay_time6{};
    int32_t se_id7{};
    int32_t se_delay_time7{};
    int32_t se_id8{};
    int32_t se_delay_time8{};
    RECORD(SkillEffectSetBase, skill_effect_set_id, effect_id, se_id1, se_delay_time1, se_id2, se_delay_time2, se_id3,
           se_delay_time3, se_id4, se_delay_time4, se_id5, se_delay_time5, se_id6, se_delay_time6, se_id7,
           se_delay_time7, se_id8, se_delay_time8)
};

// The value holds from its luck level until the next step.
struct SkillOptionElement {
    int32_t luck_lv{};
    int32_t value{};
    RECORD(SkillOptionElement, luck_lv, value)
};

// How a card's luck strengthens its skill, by rarity. A rarity without steps gets nothing.
struct SkillOptionBase {
    int32_t boost_id{};
    std::vector<SkillOptionElement> rarity3;
    std::vector<SkillOptionElement> rarity4;
    std::vector<SkillOptionElement> rarity5;
    std::vector<SkillOptionElement> rarity6;
    RECORD(SkillOptionBase, boost_id, rarity3, rarity4, rarity5, rarity6)
};

// What a formed word must be to set a skill off: every condition that is set must hold.
struct SkillTriggerBase {
    int32_t uniq_id{};
    int32_t min{};
    std::string init_val;   // letters, one of which must begin the word
    std::string final_val;  // letters, one of which must end it
    int32_t theme_id{};
    std::string specific_word;
    int32_t combo_count{};
    RECORD(SkillTriggerBase, uniq_id, min, init_val, final_val, theme_id, specific_word, combo_count)
};

}  // namespace Ivra::Http::Battle
