#pragma once

#include <memory>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct GuildData;
}

namespace Ivra::Scenes::Guild {

// How other screens open the scene "Guild".
enum class LayoutType { Top, Search };  // the player's own guild behind its tab; or one that he has found

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Http::Guild::GuildData> guildData, LayoutType layoutType, bool isJoinAccept)
        : guildData(std::move(guildData)), layoutType(layoutType), isJoinAccept(isJoinAccept) {}

    std::shared_ptr<Http::Guild::GuildData> guildData;
    LayoutType layoutType;
    bool isJoinAccept;  // it has just accepted the player, who is welcomed once
};

}  // namespace Ivra::Scenes::Guild
