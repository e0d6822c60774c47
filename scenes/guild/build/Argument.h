#pragma once

#include <memory>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct GuildData;
}

// How other screens open the scene "Guild.Build".
namespace Ivra::Scenes::Guild::Build {

enum class BuildType { Build, Setting };

struct Argument : Engine::Boxed {
    // Without a guild, the player founds one.
    explicit Argument(std::shared_ptr<Http::Guild::GuildData> guildData)
        : guildData(std::move(guildData)), buildType(this->guildData ? BuildType::Setting : BuildType::Build) {}

    std::shared_ptr<Http::Guild::GuildData> guildData;
    BuildType buildType;
};

}  // namespace Ivra::Scenes::Guild::Build
