#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "api/card/Card.h"
#include "api/result/Result.h"
#include "engine/reflect/Record.h"

// The rooms in which players fight a quest or draw a lottery together.

namespace Ivra::Http::ActRoom {

// An open room as lists and invitations show it. It is held by the relay at `host` and `port`.
struct ActRoom {
    int64_t room_id{};
    std::string host;
    int32_t port{};
    int32_t room_type{};
    int64_t quest_id{};
    int32_t join_num{};
    int64_t ver_id{};
    bool is_pass_room{};
    bool is_library{};
    std::string owner_name;
    int32_t owner_rank{};
    std::shared_ptr<Card::CardInfo> leader_card;
    bool is_new{};
    bool is_first{};
    bool is_guild{};
    int32_t room_level{};
    int32_t element{};  // other than 0: for players who are good against the quest's element
    int32_t spec{};
    int64_t h3_index{};
    int64_t create_ts{};
    std::shared_ptr<Result::RewardItem> first_item;  // the room's bonus
    RECORD(ActRoom, room_id, host, port, room_type, quest_id, join_num, ver_id, is_pass_room, is_library, owner_name,
           owner_rank, leader_card, is_new, is_first, is_guild, room_level, element, spec, h3_index, create_ts,
           first_item)
};

}  // namespace Ivra::Http::ActRoom
