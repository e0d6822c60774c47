#pragma once

#include <functional>

namespace Ivra::Scenes::Common {
class QuestData;
}

namespace Ivra::Scenes::Connection {

// Calls back once everything that a battle with the selected deck shows is on the device.
void DownloadBattleAssets(const Common::QuestData& quest, std::function<void()> callback);

}  // namespace Ivra::Scenes::Connection
