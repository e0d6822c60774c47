#include "scenes/map/scene/WorldOfHub.h"

#include <utility>

#include "scenes/map/stagelist/MapStageListView.h"
#include "scenes/map/world/MapAreaManager.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map {

void WorldOfHub::Open() {
    static WorldOfHub world;
    SetCurrent(&world);
}

void WorldOfHub::Close() { SetCurrent(nullptr); }

void WorldOfHub::SetTargetArea(int32_t mapId, int32_t areaId, Done complete) {
    MapView* const world = MapView::GetInstance();
    world ? world->SetTargetArea(mapId, areaId, std::move(complete)) : complete();
}

void WorldOfHub::SetTarget(int32_t mapId, Done complete) {
    MapView* const world = MapView::GetInstance();
    world ? world->SetTarget(mapId, std::move(complete)) : complete();
}

void WorldOfHub::ResetTarget() {
    if (MapView* const world = MapView::GetInstance()) world->ResetTarget();
}

bool WorldOfHub::SetActiveCloud(int32_t mapId, int32_t areaId, bool isShown) {
    const MapView* const world = MapView::GetInstance();
    MapAreaManager* const map = world ? world->GetAreaManager(mapId) : nullptr;
    if (!map) return false;
    map->SetActiveCloud(areaId, isShown);
    return true;
}

void WorldOfHub::ReleaseProductionAreaButton() {
    if (MapStageListView* const list = MapStageListView::GetInstance()) list->ReleaseProductionAreaButton();
}

}  // namespace Ivra::Scenes::Map
