#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/master/Item.h"
#include "server/Call.h"

// A player's last battle. It is open until the client has reported it or given it up.
struct BattleTicket {
    bool is_open{};
    int32_t quest_id{};
    int32_t deck_no{};
    std::string enc_key;                          // seals what the client keeps of the battle
    std::vector<Ivra::Http::Item::Reward> drops;  // what the enemies carry
    std::string report;                           // what the client told of the battle
    std::string answer;                           // and what it was told
    bool is_answered{};                           // the client went on playing, so the answer has reached it
    int64_t room_id{};                            // where he met the others; 0 when he is alone
    bool is_host{};
    bool is_continued{};           // he paid to go on after a defeat
    bool has_boss{};               // an adventure's boss awaits him
    int32_t price{};               // what the entry cost him, in the quest's item or in stamina
    std::vector<int32_t> stories;  // the scenes that are told in it
    std::vector<int64_t> guests;   // whom he has taken along from his room
    int64_t intruder_end_ts{};     // until then, somebody breaks in once it is won; 0: nobody does
    RECORD(BattleTicket, is_open, quest_id, deck_no, enc_key, drops, report, answer, is_answered, room_id, is_host,
           is_continued, has_boss, price, stories, guests, intruder_end_ts)

    // That of the call's quest; refuses the call when that battle is over.
    static BattleTicket& Open(PlayerCall& call);
};
