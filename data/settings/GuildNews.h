#pragma once

#include <cstdint>
#include <string>

#include "data/settings/PrefsManager.h"
#include "engine/base/Settings.h"

namespace Ivra::Scenes::Setting {

// Why the player is no member of his guild any more. The server tells it once: until he has read it, it stays on the
// device.
struct GuildNews {
    int32_t type = 0;  // as the server tells it; 0: there is nothing to read
    std::string message;

    static GuildNews Load() { return {PrefsManager::GetInt(kType, 0), PrefsManager::GetString(kMessage, "")}; }
    void Store() const {
        PrefsManager::SetInt(kType, type);
        PrefsManager::ClearString(kMessage, message);
        Engine::Settings::Flush();
    }

private:
    static constexpr const char *kType = "GUILD_KICK_TYPE", *kMessage = "GUILD_KICK_MSG";
};

}  // namespace Ivra::Scenes::Setting
