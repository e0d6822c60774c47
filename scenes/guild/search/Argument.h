#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

// How other screens open the dialog "Guild.GuildSearch".
namespace Ivra::Scenes::Guild::GuildSearch {

// Which guilds the player looks for.
struct Pack {
    std::string selectName;
    int32_t selectPolicy = 1;     // bit n: the policy n is wanted. Bit 0 is always there
    int32_t selectCondition = 0;  // bits again: 1 open to all, 2 by approval
    std::string selectId;         // the guild's code
};

struct Argument : Engine::Boxed {
    explicit Argument(Pack dataPack = {}) : dataPack(std::move(dataPack)) {}
    Pack dataPack;
};

}  // namespace Ivra::Scenes::Guild::GuildSearch
