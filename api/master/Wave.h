#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Battle {

struct WaveEnemy {
    int32_t enemy_id{};
    int64_t drop_reward_id{};
    int32_t drop_exp{};
    int32_t escape_enemy_flg{};
    RECORD(WaveEnemy, enemy_id, drop_reward_id, drop_exp, escape_enemy_flg)
};

// The enemies that stand in the way together. A quest's waves are fought in the order of their ids.
struct WaveBase {
    int64_t uniq_id{};
    int32_t quest_id{};
    int32_t wave_no{};
    int32_t word_random{};  // other than 0: no letters are given
    int32_t dungeon_words_id{};
    std::string title;
    std::vector<WaveEnemy> wave_enemies;
    int32_t boss_enemy_id{};
    int32_t category{};
    int64_t boss_reward_id{};
    int32_t wave_type{};  // 4: the rare boss of an adventure, fought only while it is about
    int32_t boss_effect_flg{};
    std::string bgm_file_name;
    RECORD(WaveBase, uniq_id, quest_id, wave_no, word_random, dungeon_words_id, title, wave_enemies, boss_enemy_id,
           category, boss_reward_id, wave_type, boss_effect_flg, bgm_file_name)
};

// One step of a series of letter rows. `words` are its rows, one letter a slot, '*' where the player puts a card;
// `gimmick_set_places` marks, slot by slot, where which kind of gimmick prefers to lie.
struct DungeonWordsBase {
    int32_t uniq_id{};
    int32_t dungeon_words_id{};
    int32_t serial_num{};
    int32_t word_length{};
    std::vector<std::string> words;
    std::vector<std::string> gimmick_set_places;
    int32_t turn{};
    bool force_switch_gimmicks{};
    RECORD(DungeonWordsBase, uniq_id, dungeon_words_id, serial_num, word_length, words, gimmick_set_places, turn,
           force_switch_gimmicks)
};

// The letter rows that an enemy forces on the player while a condition holds.
struct DungeonWordsCondition {
    int32_t dungeon_words_id{};
    int32_t condition_id{};
    RECORD(DungeonWordsCondition, dungeon_words_id, condition_id)
};

struct ConditionBgm {
    int32_t condition_id{};
    std::string file_name;
    std::string message;
    RECORD(ConditionBgm, condition_id, file_name, message)
};

// A tutorial popup, or from 10000 on a battle message, at the start of a wave. Only the first type counts.
struct BtlTutorialBase {
    int64_t wave_id{};
    std::vector<int32_t> tutorial_type;
    RECORD(BtlTutorialBase, wave_id, tutorial_type)
};

// A question of a quiz battle; the player answers it by spelling the word.
struct QuizBase {
    int32_t quiz_id{};
    std::string question;
    int32_t answer_word_id{};
    int32_t quiz_type{};
    std::string file_name;
    RECORD(QuizBase, quiz_id, question, answer_word_id, quiz_type, file_name)
};

// Where a quest is fought, and to which music.
struct BgSetBase {
    int32_t bg_set_id{};
    std::string stage_name;
    std::string nomal_battle_bgm;
    std::string boss_battle_bgm;
    std::string boss_effect;
    std::string combo_result_sound;
    std::string live_set;
    RECORD(BgSetBase, bg_set_id, stage_name, nomal_battle_bgm, boss_battle_bgm, boss_effect, combo_result_sound,
           live_set)
};

// A field laid over the whole battle: an ability for whoever it favours, on both sides.
struct QuestFieldBase {
    int32_t quest_field_id{};
    int32_t ability_id{};
    int32_t turn_num{};
    std::string bg_file_name;
    RECORD(QuestFieldBase, quest_field_id, ability_id, turn_num, bg_file_name)
};

}  // namespace Ivra::Http::Battle
