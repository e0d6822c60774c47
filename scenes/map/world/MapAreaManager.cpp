/*
 * Fills one map with its areas: it loads the prefab of each, sets it onto its numbered place and
 * later hides it or covers it with clouds. Both SetupAreaObject overloads end in LoadMap, Load
 * waits for the bundle in a routine, and Place enters the finished object in areaViewDict, which
 * the lookups and the culling read. An area can't be found before its load has come back, so
 * MapView waits until IsLoading is false.
 */
#include "scenes/map/world/MapAreaManager.h"

#include "api/quest/Quest.h"
#include "api/storymap/StoryMap.h"
#include "data/resources/RoutineHostObj.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/map/scene/Model.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Engine::Vector3;

void MapAreaView::SetupAreaView(int32_t map, bool isClosed) {
    mapId = map;
    SetupCloud(isClosed);
}

void MapAreaView::SetupCloud(bool isCloud) {
    SetActiveCloud(isCloud || !Tutorial::TutorialManager::IsTutorialMainComplete());
}

void MapAreaView::SetActiveCloud(bool status) {
    if (objCloudRoot) objCloudRoot->SetActive(status);
}

// What counts is that a cloud root exists, not that its clouds are showing, so an open area with
// such a root isn't culled either.
void MapAreaView::SetActive(bool status) {
    if (!objCloudRoot) gameObject->SetActive(status);
}

void MapAreaManager::SetupAreaObject(const AreaBundles& areas, const Model& model) {
    for (const auto& [area, bundle] : areas) {
        // Here the area's id is its place number as well: area 3 goes to objAreaPosition[2]. Story
        // maps have a separate index for this.
        LoadMap(area->map_id, area->area_id, area->area_id, bundle->name,
                model.IsAreaClosed(area->map_id, area->area_id));
    }
}

void MapAreaManager::SetupAreaObject(const std::vector<std::shared_ptr<Http::StoryMap::AreaDetail>>& areas,
                                     const Model& model) {
    for (const auto& area : areas) {
        LoadMap(area->story_map_id, area->story_area_id, area->index, area->area_prefab_name,
                model.IsAreaClosed(area->story_map_id, area->story_area_id));
    }
}

void MapAreaManager::LoadMap(int32_t mapId, int32_t areaId, int32_t posIndex, const std::string& assetName,
                             bool isClosed) {
    ++loading_;
    // The routine runs on a shared host and can outlast this component, so the callback holds a
    // reference that it tests before it touches the count.
    Load(assetName, [=, self = Engine::Ref<MapAreaManager>(this)](const Engine::TemplateAsset& source) {
        if (!self) return;
        --self->loading_;
        self->Place(mapId, areaId, posIndex, source, isClosed);
    });
}

void MapAreaManager::Load(const std::string& assetName, std::function<void(const Engine::TemplateAsset&)> callback) {
    // The lambda captures nothing on purpose: the parameters live on in the coroutine's frame,
    // while captures would be gone with the closure when Load returns.
    const auto load = [](Util::Ab::DataPtr data,
                         std::function<void(const Engine::TemplateAsset&)> loaded) -> Engine::Routine {
        std::vector<Util::Ab::DataPtr> datas{data};
        co_await Util::LoadBundles(std::move(datas), false, {});
        loaded(Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(data));
    };
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(
        load(Util::Ab::Manager::GetData(assetName), std::move(callback)));
}

void MapAreaManager::Place(int32_t mapId, int32_t areaId, int32_t posIndex, const Engine::TemplateAsset& source,
                           bool isClosed) {
    // Positions count from 1. A 0 becomes -1, which the cast turns into the greatest size_t, so
    // the single range check below rejects it too.
    const auto place = static_cast<size_t>(posIndex - 1);
    if (!source || place >= objAreaPosition.size() || areaViewDict.contains(areaId)) return;
    auto* const view = source->Instantiate<MapAreaView>(objAreaPosition[place]->transform);
    if (!view) return;
    view->transform->SetLocalScale({1, 1, 1});
    view->transform->SetLocalPosition({});
    view->SetupAreaView(mapId, isClosed);
    areaViewDict[areaId] = view;
}

MapAreaView* MapAreaManager::GetAreaView(int32_t areaId) const {
    const auto found = areaViewDict.find(areaId);
    return found == areaViewDict.end() ? nullptr : found->second.Get();
}

Vector3 MapAreaManager::GetAreaWorldPosition(int32_t areaId) const {
    const MapAreaView* const view = GetAreaView(areaId);
    return view ? view->transform->Position() : Vector3{};
}

void MapAreaManager::SetActiveCloud(int32_t areaId, bool status) {
    if (MapAreaView* const view = GetAreaView(areaId)) view->SetActiveCloud(status);
}

void MapAreaManager::CullingAreaObject(const Engine::Camera& camera) {
    const Engine::View view = camera.GetView();
    const float width = static_cast<float>(camera.PixelWidth()), height = static_cast<float>(camera.PixelHeight());
    // The picture spans 0 to 1, and half a screen is added on each side: at a width of 1000,
    // pixels from -500 to just under 1500 pass. Only the area's position is tested, not its
    // extent, so the margin keeps areas that still reach into the picture from beside it.
    const auto isNear = [](float share) { return share >= -0.5f && share < 1.5f; };
    for (const auto& [id, area] : areaViewDict) {
        if (!area) continue;
        // In shares of the screen, from its lower left corner.
        const Vector3 pixel = view.ToScreen(area->transform->Position());
        area->SetActive(isNear(pixel.x / width) && isNear(pixel.y / height));
    }
}

void MapAreaManager::ResetCulling() {
    for (const auto& [id, area] : areaViewDict) {
        if (area) area->SetActive(true);
    }
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapAreaView)
REGISTER_COMPONENT(Ivra::Scenes::Map::MapAreaManager)
