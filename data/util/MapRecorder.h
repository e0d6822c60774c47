#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "api/battle/BattleResult.h"
#include "api/storymap/StoryMap.h"

namespace Ivra::Util {

// What the story map remembers between scenes: where the player looked last, and what a battle has just opened or
// completed and still waits for its animation.
class MapRecorder {
public:
    int32_t LastStoryMapId = 0;
    int32_t LastStoryAreaId = 0;
    std::string LastAreaName;
    // Nothing: the list has to be fetched again.
    std::optional<std::vector<std::shared_ptr<Http::StoryMap::AreaDetail>>> LastAreaList;
    std::shared_ptr<Http::StoryMap::MapDetail> SelectedMapDetail;
    std::shared_ptr<Http::Battle::StoryAreaInfo> ReleaseSotryAreaInfo;
    std::shared_ptr<Http::Battle::StoryAreaInfo> CompleteStoryAreaInfo;

    // The story maps that were released and whose unlocking the home screen still has to show, also after a restart.
    std::vector<Http::Battle::StoryMapInfo> ReleaseStoryMapInfo() const;
    void SetReleaseStoryMapInfo(const std::vector<Http::Battle::StoryMapInfo>& maps);
};

}  // namespace Ivra::Util
