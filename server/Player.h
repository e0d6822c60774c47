#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "api/user/User.h"

// Everything that the server knows of one player. What follows from these, such as the rank, is worked out when an
// answer needs it.

struct DeckPlaces {
    int32_t deck_no{};
    int32_t equip_item_id{};
    std::vector<int64_t> card_ids;  // this and the next have an entry for each place, 0 where it is empty
    std::vector<int32_t> selected_base_ids;
    RECORD(DeckPlaces, deck_no, equip_item_id, card_ids, selected_base_ids)
};

// The last battle. It is open until the client has reported it or given it up.
struct BattleTicket {
    bool is_open{};
    int32_t quest_id{};
    int32_t deck_no{};
    std::string enc_key;
    std::vector<Ivra::Http::User::Item> drops;
    std::string report;  // what the client told of the battle
    std::string answer;  // and what it was told
    bool is_answered{};  // the client went on playing, so the answer has reached it
    RECORD(BattleTicket, is_open, quest_id, deck_no, enc_key, drops, report, answer, is_answered)
};

// Which tasks of a quest the player has fulfilled.
struct QuestStars {
    int32_t quest_id{};
    std::vector<int32_t> stars;
    RECORD(QuestStars, quest_id, stars)
};

// Something that waits in the player's present box, or that he has taken from it.
struct Present {
    int64_t present_id{};
    int32_t item_id{};
    int32_t num{};
    std::string name;
    std::string desc;
    int64_t regist_ts{};
    int64_t receive_ts{};  // 0: it waits
    RECORD(Present, present_id, item_id, num, name, desc, regist_ts, receive_ts)
};

// How far a player is with a mission, in the day or week that it is for.
struct MissionState {
    int32_t mission_id{};
    int32_t progress{};
    int64_t period{};
    bool is_received{};
    RECORD(MissionState, mission_id, progress, period, is_received)
};

struct Player {
    int32_t user_id{};
    std::string account;  // seals the player's calls; a secret, like the next
    std::string uuid;
    std::string transfer_id;
    std::string transfer_password;  // its digest; with the transfer id, it opens the account on another device
    std::string sid;  // of the latest login
    std::string name;
    int32_t leader_chara_id{};
    int32_t exp{};
    int64_t ap_full_ts{};     // when all stamina has grown back
    int32_t ap_over{};        // stamina beyond the maximum
    int32_t library_points{};
    int32_t tutorial_step{};  // -1: complete
    std::vector<int32_t> lessons;  // the tutorials of single features that the player has still to see
    std::vector<Ivra::Http::User::Item> items;
    std::vector<Ivra::Http::Card::CardInfo> cards;
    std::vector<DeckPlaces> decks;
    std::vector<int32_t> cleared_quests;
    std::vector<QuestStars> quest_stars;
    std::vector<int32_t> words;  // all that he has ever formed in a battle, in the order of their ids
    std::vector<Present> presents;  // oldest first
    int64_t last_delivery{};        // the day of the last daily present
    std::vector<MissionState> missions;
    BattleTicket battle;
    RECORD(Player, user_id, account, uuid, transfer_id, transfer_password, sid, name, leader_chara_id, exp, ap_full_ts, ap_over, library_points, tutorial_step, lessons,
           items, cards, decks, cleared_quests, quest_stars, words, presents, last_delivery, missions, battle)

    const std::vector<int32_t>* FindStars(int32_t questId) const {
        for (const auto& quest : quest_stars) {
            if (quest.quest_id == questId) return &quest.stars;
        }
        return nullptr;
    }
    std::vector<int32_t>& StarsOf(int32_t questId) {
        for (auto& quest : quest_stars) {
            if (quest.quest_id == questId) return quest.stars;
        }
        return quest_stars.emplace_back(QuestStars{questId}).stars;
    }

    // The count of an item, which may become 0.
    int32_t& CountOf(int32_t itemId) {
        for (auto& item : items) {
            if (item.item_id == itemId) return item.num;
        }
        return items.emplace_back(Ivra::Http::User::Item{itemId, 0}).num;
    }
};
