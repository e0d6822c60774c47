#pragma once

#include <cstdint>
#include <vector>

#include "server/Call.h"

// The amulets that a player's battles have brought, until he has chosen: the leader who fought gets one of them, the
// others are exchanged.
struct AmuletChoice {
    int64_t card_id{};
    std::vector<int32_t> amulets;  // empty: there is nothing to choose
    RECORD(AmuletChoice, card_id, amulets)
};
