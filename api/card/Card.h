#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/adventure/Adventure.h"
#include "api/master/Ability.h"
#include "engine/reflect/Record.h"

// The cards that the player owns. The data store keeps these very records.

namespace Ivra::Http::Card {

struct CardInfo {
    int32_t base_id{};
    int64_t card_id{};          // the owned card's own id
    int32_t current_base_id{};  // the form that the card is in; 0 is its own, like `base_id`
    int32_t lv{};
    int32_t hp{};  // this and the next at the level, without the boosts that follow them
    int32_t atk{};
    int32_t koedama_hp{};
    int32_t koedama_atk{};
    int32_t luk{};
    int32_t bonus_pt{};
    int32_t amount_exp{};
    int32_t img_no{};  // the form whose picture the player chose; below 1: its own
    std::vector<std::shared_ptr<Battle::LimitBonus>> limit_bonus;
    std::vector<int32_t> amulet;
    int32_t add_cause{};
    int64_t get_date{};
    bool is_new{};
    RECORD(CardInfo, base_id, card_id, current_base_id, lv, hp, atk, koedama_hp, koedama_atk, luk, bonus_pt, amount_exp,
           img_no, limit_bonus, amulet, add_cause, get_date, is_new)
};

// A saved deck. Its cards are copies: `current_base_id` is the form that the card takes in this deck.
struct Deck {
    int64_t deck_id{};
    int32_t deck_no{};
    std::vector<std::shared_ptr<CardInfo>> cards;  // up to 12 places, nullptr in an empty one
    int32_t user_id{};
    int32_t equip_item_id{};
    std::vector<std::shared_ptr<Adventure::BossUprate>> adv_uprate;
    RECORD(Deck, deck_id, deck_no, cards, user_id, equip_item_id, adv_uprate)
};

// No answer carries it.
struct ChallengeInfo {
    int32_t base_id{};
    std::vector<int32_t> quest_ids;
    RECORD(ChallengeInfo, base_id, quest_ids)
};

}  // namespace Ivra::Http::Card
