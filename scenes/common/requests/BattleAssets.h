#pragma once

#include <string>
#include <vector>

namespace Ivra::Scenes::Common {

class QuestData;

// The bundles that hold all that a battle with the selected deck shows:
//
//   SceneResourceContainer::DownloadNotExistAsset(BattleAssets(*quest), [] { ... });
std::vector<std::string> BattleAssets(const QuestData& quest);

}  // namespace Ivra::Scenes::Common
