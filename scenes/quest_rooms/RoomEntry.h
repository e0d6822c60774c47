#pragma once

#include <memory>

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Map::Quest::Multi {

// What the two screens with a button for a new room share.
struct RoomEntry {
    // Goes on to the new room's settings when the player may enter the selected battle's quest with others; otherwise
    // he learns why not.
    static void OpenOwnRoom(const std::shared_ptr<Common::QuestSelect>& quest);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
