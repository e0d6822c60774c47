/*
 * Holds the boss rates by quest and the player's state in the adventures, and answers lookups in
 * both. Each update call throws the former content away and returns how many entries it now holds.
 * The adventure lookups share one search, which passes over closed adventures and takes the first
 * match in the order of the given list.
 */
#include "data/store/repository/AdventureRepositories.h"

#include <algorithm>

#include "api/adventure/Adventure.h"
#include "api/master/Event.h"
#include "data/cards/QuestData.h"

namespace Ivra::Util::Repository {

using Scenes::Common::AdventureData;

namespace {

// `fits` sees open adventures only, since `is_open` is tested before it. nullptr means that no
// open one fits.
template <class Fits>
std::shared_ptr<AdventureData> FindOpen(const Records<AdventureData>& adventures, const Fits& fits) {
    const auto found = std::ranges::find_if(
        adventures, [&](const auto& adventure) { return adventure->master->is_open && fits(*adventure->master); });
    return found == adventures.end() ? nullptr : *found;
}

}  // namespace

int32_t AdventureBossRepository::UpdateAdventureBossRateBaseData(
    std::vector<Http::Adventure::AdventureBossRateBase> rows) {
    rates_.clear();
    for (const auto& row : Share(std::move(rows))) rates_.emplace(row->quest_id, row);
    return static_cast<int32_t>(rates_.size());
}

std::shared_ptr<const Http::Adventure::AdventureBossRateBase> AdventureBossRepository::GetAdventureBossRateBase(
    int32_t questId) const {
    return Find(rates_, questId);
}

int32_t AdventureDataRepository::UpdateAdventureData(const Records<Http::Adventure::AdventureInfo>& adventures) {
    adventures_.clear();
    for (const auto& info : adventures) {
        // Null entries are dropped here because FindOpen dereferences each entry; the returned
        // count can therefore be smaller than the given list.
        if (info) adventures_.push_back(std::make_shared<AdventureData>(info));
    }
    return static_cast<int32_t>(adventures_.size());
}

std::shared_ptr<AdventureData> AdventureDataRepository::GetAdventureData(int32_t eventId) const {
    return FindOpen(adventures_, [&](const auto& info) { return info.base_id == eventId; });
}

std::shared_ptr<AdventureData> AdventureDataRepository::GetAdventureData() const {
    return FindOpen(adventures_, [](const auto&) { return true; });
}

int32_t AdventureDataRepository::GetEventID(int32_t stageId) const {
    // A closed adventure with this stage isn't found either, so its stage gives -1, too.
    const auto adventure = FindOpen(adventures_, [&](const auto& info) { return info.enter_stage_id == stageId; });
    return adventure ? adventure->master->base_id : -1;
}

}  // namespace Ivra::Util::Repository
