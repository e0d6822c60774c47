#pragma once

#include <cstdint>
#include <memory>

#include "server/Call.h"

// The silver bells that grow on a player's word tree until he picks them. A tree that nobody has picked yet is full.
struct WordTree {
    int64_t picked_ts{};
    RECORD(WordTree, picked_ts)

    static std::shared_ptr<Ivra::Http::User::SilverInfo> Of(Call& call, const Player& player);
};
