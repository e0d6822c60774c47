#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Wave.h"

namespace Ivra::Scenes::Common {

class QuestData;

// Where a battle is fought, and to which music. Everything is found for a quest without a set, too: by its map.
class BgSetData {
public:
    explicit BgSetData(std::shared_ptr<const Http::Battle::BgSetBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::BgSetBase> master;

    // The three pieces of the background. `isLowMode` 1 asks for the plain ones of slow devices.
    static std::string GetUnitName(const QuestData& quest, const BgSetData* set, bool isBossWave, bool useDefault,
                                   int32_t isLowMode);
    static std::string GetSkyName(const QuestData& quest, const BgSetData* set, bool isBossWave, bool useDefault,
                                  int32_t isLowMode);
    static std::string GetStepName(const QuestData& quest, const BgSetData* set, bool useDefault, int32_t isLowMode);
    static std::string GetBgmName(const QuestData& quest, const BgSetData* set, int32_t isBoss);
    static std::string GetComboResultSound(const BgSetData* set);
    // The asset files of all that.
    static std::vector<std::string> GetUseAssetPathList(const QuestData& quest, const BgSetData* set);
};

}  // namespace Ivra::Scenes::Common
