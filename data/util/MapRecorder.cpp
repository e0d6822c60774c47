#include "data/util/MapRecorder.h"

#include "data/settings/PrefsManager.h"

namespace Ivra::Util {

using Scenes::Setting::PrefsManager;

std::vector<Http::Battle::StoryMapInfo> MapRecorder::ReleaseStoryMapInfo() const {
    return PrefsManager::GetList<Http::Battle::StoryMapInfo>(PrefsManager::Home::RELEASE_STORY_IDS)
        .value_or(std::vector<Http::Battle::StoryMapInfo>());
}

void MapRecorder::SetReleaseStoryMapInfo(const std::vector<Http::Battle::StoryMapInfo>& maps) {
    PrefsManager::SetList(PrefsManager::Home::RELEASE_STORY_IDS, maps);
}

}  // namespace Ivra::Util
