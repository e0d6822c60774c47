#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

// What the home screen's answer tells beside the player's state.

namespace Ivra::Http::Home {

// A part of the game that the server shows or hides.
struct AvailableFunctionFlag {
    int32_t type{};
    int32_t status{};  // above 0: it is shown
    RECORD(AvailableFunctionFlag, type, status)
};

// The way to a battle pass. The points are those that the player has now.
struct BattlePassHomeButton {
    int32_t event_id{};
    std::string button_image_name;
    int32_t total_point{};
    RECORD(BattlePassHomeButton, event_id, button_image_name, total_point)
};

struct MinigameHomeIcon {
    std::string icon_name;
    int64_t minigame_end_ts{};
    RECORD(MinigameHomeIcon, icon_name, minigame_end_ts)
};

}  // namespace Ivra::Http::Home
