#pragma once

#include <memory>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct GuildData;
}

namespace Ivra::Scenes::Guild {

// The scene "Guild": the player's guild.
struct Argument : Engine::Boxed {
    std::shared_ptr<Http::Guild::GuildData> guild_data;
    bool join_accept = false;  // it has just accepted the player
};

}  // namespace Ivra::Scenes::Guild
