#pragma once

#include <functional>

namespace Ivra::Scenes::Common {
class QuestData;
}

namespace Ivra::Scenes::Map {

// For quests that cost an item instead of stamina: what the player is asked before he enters.
struct ApItemDialogTool {
    // One of the two is called.
    static void DispApItemDialog(const Common::QuestData& quest, std::function<void()> execute,
                                 std::function<void()> executeCancel, bool isMulti);
    // He has too few to open a room.
    static void DispApLessMultiDialog(const Common::QuestData& quest, std::function<void()> executeCancel);
};

}  // namespace Ivra::Scenes::Map
