#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Http::StoryMap {
struct MapDetail;
}

namespace Ivra::Scenes::Home {

// The pages of the home screen. The numbers are kept over its visits.
enum HomePageType : int32_t { Top = 1, Quests, ChapterSelect };

// What the home screen knows of the story: its chapters, each a map, in two parts, and which of them the player looked
// at last.
class Model : public IVKT::Scene::ModelBase {
public:
    using MapPtr = std::shared_ptr<Http::StoryMap::MapDetail>;

    static constexpr int32_t NoMap = -1;

    int32_t SelectedPartId = 1;
    int32_t lastSelectedMapId = NoMap;  // in this visit

    // The page to open with: the last one, but never the chapters.
    static int32_t LoadPageNum();

    // Those of the selected part.
    std::vector<MapPtr> StoryMapDetailList() const;
    void SetStoryMapDetailList(std::vector<MapPtr> maps) { maps_ = std::move(maps); }
    bool IsNeedGetStoryMap() const { return !maps_; }

    // In the settings.
    int32_t SavedLastSelectedMapId() const { return savedLastSelectedMapId_; }
    void SetSavedLastSelectedMapId(int32_t mapId);

    // Released since the player was here last.
    static std::vector<int32_t> UnlockMapIds();
    static bool IsUnlockMap(int32_t mapId);

    // Which map of the part to show first.
    size_t FocusMapIndex();
    // nullptr outside the part.
    MapPtr GetStoryMap(size_t index) const;
    std::string GetStoryImagePath(size_t index) const;
    Engine::Color GetStoryImageColor(size_t index) const;
    // What opens a closed map; empty for an open one.
    std::string GetOpenInfoText(size_t index) const;

    bool ExistStoryMapDetailByPartId(int32_t partId) const { return !MapsOf(partId).empty(); }
    bool IsUnlockStory(int32_t partId) const;   // one of its maps can be entered
    bool IsClearedStory(int32_t partId) const;  // all are cleared

private:
    std::vector<MapPtr> MapsOf(int32_t partId) const;
    int32_t ChooseFocus();

    std::optional<std::vector<MapPtr>> maps_;
    int32_t savedLastSelectedMapId_ = NoMap;
};

}  // namespace Ivra::Scenes::Home
