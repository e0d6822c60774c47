#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Ranking {

// A player's place in the ranking of an event.
struct User {
    int32_t user_id{};
    std::string name;
    int32_t leader_chara_id{};
    int32_t rank{};
    int32_t ranking{};
    int32_t event_point{};
    RECORD(User, user_id, name, leader_chara_id, rank, ranking, event_point)
};

}  // namespace Ivra::Http::Ranking
