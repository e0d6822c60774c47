#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Map::Quest::Multi {

// What the ways into a quest with others share.
struct RoomEntry {
    // Whether the player may enter it now. Otherwise he has learnt why not, and may be getting stamina.
    static void Check(int32_t questId, std::function<void(bool mayEnter)> answered);
    // The same for the selected battle's quest; calls back only when he may.
    static void Check(std::function<void()> enter);
    // Opens a room as the player has set it up, now or the last time.
    static void OpenRoom(const std::shared_ptr<Common::QuestSelect>& quest);
    // And on to the new room's settings.
    static void OpenOwnRoom(const std::shared_ptr<Common::QuestSelect>& quest);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
