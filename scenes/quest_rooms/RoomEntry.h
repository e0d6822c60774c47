#pragma once

#include <functional>
#include <memory>

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Map::Quest::Multi {

// What the two screens with a button for a new room share.
struct RoomEntry {
    // Goes on when the player may enter the selected battle's quest with others; otherwise he learns why not.
    static void CheckEntry(std::function<void()> next);
    // Opens the player's own room, as he has settled it last.
    static void OpenOwnRoom(const std::shared_ptr<Common::QuestSelect>& quest);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
