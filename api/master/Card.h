#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http {

namespace Card {

// One form of a character. The forms of one evolution line are rows of their own that share `evolve_base_id`.
struct CardBase {
    int32_t base_id{};
    int32_t card_no{};
    int32_t card_type{};  // 5 is a token that exists only during a battle
    std::string name;
    int32_t rarity{};
    int32_t max_lv{};
    int32_t max_luk{};
    int32_t element{};
    int32_t species{};
    std::vector<int32_t> card_groups;
    int32_t voice_id{};
    int32_t kana_ability_id{};  // 0: the card takes the forms of its own letter, 1: any letter of its kana page
    char16_t base_word{};
    int32_t max_hp{};
    int32_t hp{};
    int32_t max_koedama_hp_num{};
    int32_t max_atk{};
    int32_t atk{};
    int32_t max_koedama_atk_num{};
    int32_t skill_trigger_id{};
    int32_t skill_id{};
    std::vector<int32_t> super_skill_trigger_ids;
    int32_t super_skill_id{};
    int32_t leader_ability{};
    std::vector<int32_t> ability_req_condtion;  // this and the next list run beside `abilities`
    std::vector<int32_t> ability_req_val;
    std::vector<int32_t> abilities;
    std::string card_skill;
    std::string card_intro;
    std::string card_world;
    std::string card_spskill;
    int32_t evolve_base_id{};
    bool gacha_special_notice{};
    std::string voice_actor;
    std::string card_yomi;
    std::vector<int32_t> limit_bonus_ids;
    int32_t limit_bonus_point{};
    bool is_skin_lock{};
    bool is_only_evolved{};
    bool is_evolve_item_lock{};
    std::string unique_cutin_name;
    RECORD(CardBase, base_id, card_no, card_type, name, rarity, max_lv, max_luk, element, species, card_groups,
           voice_id, kana_ability_id, base_word, max_hp, hp, max_koedama_hp_num, max_atk, atk, max_koedama_atk_num,
           skill_trigger_id, skill_id, super_skill_trigger_ids, super_skill_id, leader_ability, ability_req_condtion,
           ability_req_val, abilities, card_skill, card_intro, card_world, card_spskill, evolve_base_id,
           gacha_special_notice, voice_actor, card_yomi, limit_bonus_ids, limit_bonus_point, is_skin_lock,
           is_only_evolved, is_evolve_item_lock, unique_cutin_name)
};

// One step from a form to the next, with the cards that it uses up and the luck that each of them must have.
struct EvolveBase {
    int32_t evolve_id{};
    int32_t evolve_card_base_id{};
    int32_t before_id{};
    int32_t after_id{};
    std::vector<int32_t> material_ids;
    std::vector<int32_t> material_luks;
    RECORD(EvolveBase, evolve_id, evolve_card_base_id, before_id, after_id, material_ids, material_luks)
};

// `exp` is the total that a card of the rarity needs to stand at the level, not the step from the level before.
struct CardLvExpBase {
    int32_t rarity{};
    int32_t level{};
    int32_t exp{};
    RECORD(CardLvExpBase, rarity, level, exp)
};

}  // namespace Card

namespace CardGroup {

struct CardGroupBase {
    int32_t card_group_id{};
    std::string card_group_name;
    RECORD(CardGroupBase, card_group_id, card_group_name)
};

}  // namespace CardGroup

}  // namespace Ivra::Http
