#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/store/Records.h"

namespace Ivra::Http::Adventure {
struct AdventureBossRateBase;
struct AdventureInfo;
}  // namespace Ivra::Http::Adventure
namespace Ivra::Scenes::Common {
struct AdventureData;
}

namespace Ivra::Util::Repository {

// When the rare boss of an adventure is about, by quest.
class AdventureBossRepository {
public:
    int32_t UpdateAdventureBossRateBaseData(std::vector<Http::Adventure::AdventureBossRateBase> rows);
    std::shared_ptr<const Http::Adventure::AdventureBossRateBase> GetAdventureBossRateBase(int32_t questId) const;

private:
    Table<const Http::Adventure::AdventureBossRateBase> rates_;
};

// The player's state in the adventures.
class AdventureDataRepository {
public:
    int32_t UpdateAdventureData(const Records<Http::Adventure::AdventureInfo>& adventures);
    const Records<Scenes::Common::AdventureData>& GetAdventureDataList() const { return adventures_; }
    // Only open ones; without an event, the first of them.
    std::shared_ptr<Scenes::Common::AdventureData> GetAdventureData(int32_t eventId) const;
    std::shared_ptr<Scenes::Common::AdventureData> GetAdventureData() const;
    // The event of the open adventure to which a stage leads, or -1.
    int32_t GetEventID(int32_t stageId) const;

private:
    Records<Scenes::Common::AdventureData> adventures_;
};

}  // namespace Ivra::Util::Repository
