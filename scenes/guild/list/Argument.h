#pragma once

#include <memory>
#include <vector>

#include "scenes/guild/search/Argument.h"

namespace Ivra::Http::Guild {
struct GuildData;
}

// How other screens open the scene "Guild.GuildList".
namespace Ivra::Scenes::Guild::GuildList {

struct Argument : Engine::Boxed {
    using Guilds = std::vector<std::shared_ptr<Http::Guild::GuildData>>;
    Argument(Guilds guildList, GuildSearch::Pack searchPack)
        : guildList(std::move(guildList)), searchPack(std::move(searchPack)) {}

    Guilds guildList;
    GuildSearch::Pack searchPack;  // by which they were found
};

}  // namespace Ivra::Scenes::Guild::GuildList
