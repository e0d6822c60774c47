#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "api/user/User.h"

// What most calls need of a player. What only one family of calls keeps of him is a record of its own, which stands
// beside these calls. What follows from other things, such as the rank, is worked out when an answer needs it.

struct DeckPlaces {
    int32_t deck_no{};
    int32_t equip_item_id{};
    std::vector<int64_t> card_ids;  // this and the next have an entry for each place, 0 where it is empty
    std::vector<int32_t> selected_base_ids;
    RECORD(DeckPlaces, deck_no, equip_item_id, card_ids, selected_base_ids)
};

// Which tasks of a quest the player has fulfilled.
struct QuestStars {
    int32_t quest_id{};
    std::vector<int32_t> stars;
    RECORD(QuestStars, quest_id, stars)
};

struct Player {
    int32_t user_id{};
    std::string account;  // seals the player's calls; a secret, like the next
    std::string uuid;
    std::string transfer_id;
    std::string transfer_password;  // its digest; with the transfer id, it opens the account on another device
    std::string sid;                // of the latest login
    std::string former_sid;         // of the one before
    std::string name;
    int32_t leader_chara_id{};
    int32_t exp{};
    int64_t ap_full_ts{};  // when all stamina has grown back
    int32_t ap_over{};     // stamina beyond the maximum
    int32_t library_points{};
    int32_t tutorial_step{};                    // below 0: complete
    std::vector<int32_t> lessons;               // the tutorials of single features that the player has still to see
    std::vector<Ivra::Http::User::Item> items;  // the paid currency, too
    int32_t bought_cp{};                        // how much of that currency was bought
    std::vector<Ivra::Http::User::EquipItem> equip_items;
    std::vector<int32_t> stamps;
    std::vector<int32_t> amulets;  // won, and not yet worn by a card
    std::vector<Ivra::Http::Card::CardInfo> cards;
    std::vector<DeckPlaces> decks;
    std::vector<int32_t> cleared_quests;
    std::vector<QuestStars> quest_stars;
    std::vector<int32_t> words;  // all that he has ever formed in a battle, in the order of their ids
    int32_t guild_id{};
    RECORD(Player, user_id, account, uuid, transfer_id, transfer_password, sid, former_sid, name, leader_chara_id, exp,
           ap_full_ts, ap_over, library_points, tutorial_step, lessons, items, bought_cp, equip_items, stamps, amulets,
           cards, decks, cleared_quests, quest_stars, words, guild_id)
};
