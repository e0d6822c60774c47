#pragma once

#include <functional>
#include <memory>

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Map::Quest::Multi {

// What the screens with a button for a new room share.
struct RoomEntry {
    // Calls back when the player may enter the selected battle's quest with others; otherwise he learns why not.
    static void Check(std::function<void()> enter);
    // The same, and on to the new room's settings.
    static void OpenOwnRoom(const std::shared_ptr<Common::QuestSelect>& quest);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
