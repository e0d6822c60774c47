#include "scenes/home/Model.h"

#include <algorithm>
#include <ranges>

#include "api/battle/BattleResult.h"
#include "api/storymap/StoryMap.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Home {

using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

bool IsPlayable(const Model::MapPtr& map) { return map->is_released && map->is_open; }

}  // namespace

int32_t Model::LoadPageNum() { return Context::data().SavePageNum == Quests ? Quests : Top; }

std::vector<Model::MapPtr> Model::MapsOf(int32_t partId) const {
    std::vector<MapPtr> maps;
    if (!maps_) return maps;
    std::ranges::copy_if(*maps_, std::back_inserter(maps), [&](const MapPtr& map) { return map->part_id == partId; });
    return maps;
}

std::vector<Model::MapPtr> Model::StoryMapDetailList() const { return MapsOf(SelectedPartId); }

void Model::SetSavedLastSelectedMapId(int32_t mapId) {
    savedLastSelectedMapId_ = mapId;
    Setting::PrefsManager::SetInt(Setting::PrefsManager::Home::LAST_SELECTED_MAP_ID, mapId);
}

std::vector<int32_t> Model::UnlockMapIds() {
    std::vector<int32_t> ids;
    for (const auto& map : Context::data().MapRecorder().ReleaseStoryMapInfo()) ids.push_back(map.story_map_id);
    return ids;
}

bool Model::IsUnlockMap(int32_t mapId) {
    const auto ids = UnlockMapIds();
    return std::ranges::find(ids, mapId) != ids.end();
}

int32_t Model::ChooseFocus() {
    const auto released = UnlockMapIds();
    if (!released.empty()) return released.front();
    if (lastSelectedMapId != NoMap) return lastSelectedMapId;
    if (savedLastSelectedMapId_ != NoMap) return savedLastSelectedMapId_;
    const auto maps = StoryMapDetailList();
    if (maps.empty()) return NoMap;
    MapPtr focus = maps.back();
    const auto next = std::ranges::find_if(maps, [](const MapPtr& map) { return IsPlayable(map) && !map->is_clear; });
    if (next != maps.end()) {
        focus = *next;
    } else {
        for (const MapPtr& map : maps) {
            if (IsPlayable(map)) focus = map;
        }
    }
    SetSavedLastSelectedMapId(focus->story_map_id);
    return focus->story_map_id;
}

size_t Model::FocusMapIndex() {
    const int32_t focus = ChooseFocus();
    const auto maps = StoryMapDetailList();
    const auto found = std::ranges::find(maps, focus, [](const MapPtr& map) { return map->story_map_id; });
    return found == maps.end() ? 0 : static_cast<size_t>(found - maps.begin());
}

Model::MapPtr Model::GetStoryMap(size_t index) const {
    const auto maps = StoryMapDetailList();
    return index < maps.size() ? maps[index] : nullptr;
}

std::string Model::GetStoryImagePath(size_t index) const {
    const MapPtr map = GetStoryMap(index);
    return map ? map->banner_name : "";
}

Engine::Color Model::GetStoryImageColor(size_t index) const {
    const MapPtr map = GetStoryMap(index);
    const bool isBright = map && (map->is_open || !map->is_released);
    return isBright ? Engine::Color{1, 1, 1, 1} : Engine::Color{0.5f, 0.5f, 0.5f, 1};
}

std::string Model::GetOpenInfoText(size_t index) const {
    const MapPtr map = GetStoryMap(index);
    if (!map || !map->is_released) return TextTable::GetText("map_not_release");
    if (map->is_open) return "";
    return index > 0 ? TextTable::GetText("map_next_release", {GetStoryMap(index - 1)->map_name}) : "";
}

bool Model::IsUnlockStory(int32_t partId) const { return std::ranges::any_of(MapsOf(partId), &IsPlayable); }

bool Model::IsClearedStory(int32_t partId) const {
    return std::ranges::all_of(MapsOf(partId), [](const MapPtr& map) { return map->is_clear; });
}

}  // namespace Ivra::Scenes::Home
