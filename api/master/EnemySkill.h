#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Battle {

// One effect of an enemy's skill. `type` says what it does: strike, heal, lay a gimmick on the letter slots, set the
// player a word mission, raise a barrier; and with it which of the other fields count. Seen from the enemy, the
// player's side is the friend's side of `target`.
struct EnemySkillDetail {
    int32_t type{};
    int32_t target{};
    std::vector<int32_t> targetAttrs;  // a flag for each element, at the element's number
    std::vector<int32_t> targetRaces;  // the same for races
    std::string targetLine;
    std::string targetTxt;
    int32_t targetCard{};
    int32_t targetRare{};
    int32_t element{};
    int32_t ex_type{};
    int32_t ex_rate{};
    int32_t val{};
    int32_t recovery_val{};
    int32_t inc_rec_target{};
    int32_t inc_rec_rate{};
    std::vector<int32_t> is_erase;
    int32_t activate_hp_ratio{};
    int32_t activate_theme_no{};
    int32_t activate_combo_cnt{};
    int32_t activate_word_cnt{};
    int32_t buff_turn_num{};
    int32_t buff_atk_add_rate{};
    int32_t buff_decre_damage_rate{};
    int32_t buff_hp_recovery_rate{};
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
    int32_t hp_drain_rate{};
    int32_t count{};
    int32_t count_max{};
    int32_t is_reselect{};
    std::string enemy_params;  // numbers separated by commas
    int32_t gimmick_min{};
    std::string gimmick_initial_value;
    int32_t gimmick_theme_id{};
    std::string gimmick_specific_word;
    int32_t gimmick_combo_value{};
    int32_t turn{};
    int32_t skill_effect_id{};
    int32_t extra_effect_id{};
    int32_t gimmick_element{};
    int32_t recoery_val_pl{};  // this and the ones below: what the player gets for a fulfilled word mission
    int32_t damage_val_pl{};
    int32_t buff_turn_num_pl{};
    int32_t buff_atk_add_rate_pl{};
    int32_t buff_decre_damage_rate_pl{};
    int32_t buff_hp_recovery_rate_pl{};
    RECORD(EnemySkillDetail, type, target, targetAttrs, targetRaces, targetLine, targetTxt, targetCard, targetRare,
           element, ex_type, ex_rate, val, recovery_val, inc_rec_target, inc_rec_rate, is_erase, activate_hp_ratio,
           activate_theme_no, activate_combo_cnt, activate_word_cnt, buff_turn_num, buff_atk_add_rate,
           buff_decre_damage_rate, buff_hp_recovery_rate, add_bad_stat_type, add_bad_stat_rate, add_bad_stat_turn,
           add_bad_stat_target, add_bad_stat_effect_value, add_bad_stat_ids, boost_hp_rate, boost_hp_target,
           boost_act_num_rate, boost_act_num_rate_max, boost_same_species_rate, hp_drain_rate, count, count_max,
           is_reselect, enemy_params, gimmick_min, gimmick_initial_value, gimmick_theme_id, gimmick_specific_word,
           gimmick_combo_value, turn, skill_effect_id, extra_effect_id, gimmick_element, recoery_val_pl, damage_val_pl,
           buff_turn_num_pl, buff_atk_add_rate_pl, buff_decre_damage_rate_pl, buff_hp_recovery_rate_pl)
};

// The rows from 9000010 on are the plain attacks: 9000010 plus the element's number, and 9000010 itself for the rest.
struct EnemySkillBase {
    int32_t uniq_id{};
    std::string name;
    std::string name_ex;
    std::string text;  // one line an effect
    std::string speak;
    std::string condition;
    std::vector<EnemySkillDetail> skill_detail;
    RECORD(EnemySkillBase, uniq_id, name, name_ex, text, speak, condition, skill_detail)
};

// One thing that an enemy may do. Among those of the lowest `use_priority` that are ready, chance decides by `weight`.
struct EnemyActionPatternDetail {
    int32_t skill_id{};
    int32_t first_action_type{};  // -1: in its own turn, 2: before the player's turn, 1: in both
    int32_t dungeon_words_id{};
    int32_t target_type{};
    int32_t cool_count{};
    int32_t use_priority{};  // 1 to 11; 0 is never chosen
    int32_t weight{};
    std::vector<int32_t> skill_speak;  // an index into the enemy's `messages` for each effect of the skill
    RECORD(EnemyActionPatternDetail, skill_id, first_action_type, dungeon_words_id, target_type, cool_count,
           use_priority, weight, skill_speak)
};

struct EnemyActionPatternBase {
    int32_t pattern_id{};
    std::vector<EnemyActionPatternDetail> pattern_detail;
    RECORD(EnemyActionPatternBase, pattern_id, pattern_detail)
};

struct PatternGimmickType {
    int32_t type{};
    int32_t min{};
    int32_t max{};
    RECORD(PatternGimmickType, type, min, max)
};

// When an enemy changes its ways. Every part that is switched on must hold; the row with the id 0 always holds.
// While words are counted (`condition_min_count` above 0), `word_count` and `theme` are switched off by -1, not by 0.
struct EnemyActionPatternConditionBase {
    int32_t condition_id{};
    int32_t hp_min{};
    int32_t hp_max{};
    int32_t hp_ref_target{};
    std::vector<PatternGimmickType> gimmick;
    int32_t elapsed_turn{};
    bool repetition{};
    bool continuation_flg{};
    int32_t boss_killed{};
    int32_t normal_killed{};
    int32_t take_card_id{};
    std::vector<int32_t> take_card_ids;
    int32_t word_count{};
    std::string initial;
    int32_t theme{};
    std::string particular_word;
    std::string kana_row;
    int32_t condition_min_count{};
    int32_t condition_max_count{};
    std::vector<int32_t> skill_ids;
    int32_t element{};
    int32_t attack_min_count{};
    int32_t attack_max_count{};
    bool own_poison{};
    bool own_bind{};
    bool own_sleep{};
    bool own_confusion{};
    bool own_missskill{};
    bool own_curse{};
    bool own_anger{};
    bool own_runaway{};
    RECORD(EnemyActionPatternConditionBase, condition_id, hp_min, hp_max, hp_ref_target, gimmick, elapsed_turn,
           repetition, continuation_flg, boss_killed, normal_killed, take_card_id, take_card_ids, word_count, initial,
           theme, particular_word, kana_row, condition_min_count, condition_max_count, skill_ids, element,
           attack_min_count, attack_max_count, own_poison, own_bind, own_sleep, own_confusion, own_missskill, own_curse,
           own_anger, own_runaway)
};

}  // namespace Ivra::Http::Battle
