#include "scenes/map/scene/WorldOfHub.h"

#include <utility>

#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/map/productions/ClearPanels.h"
#include "scenes/map/productions/StageEvolve.h"
#include "scenes/map/productions/StageOpen.h"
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

void WorldOfHub::LookAt(std::shared_ptr<Common::QuestSelect> stage) {
    const auto row = Util::Context::data().GetStageBaseByStageId(stage->stageID);
    MapStageListView* const list = MapStageListView::GetInstance();
    if (row && list) list->FocusMap(row->map_id);
}

void WorldOfHub::PlayAreaOpening(const Http::Quest::Area& area, Done closed) {
    const MapView* const world = MapView::GetInstance();
    const MapAreaManager* const map = world ? world->GetAreaManager(area.map_id) : nullptr;
    if (!map || !map->GetAreaView(area.area_id)) return closed();  // there is nothing to show of it
    const StageEvolve::EvolveParam title{static_cast<MapElement>(area.map_id), area.area_id, area.level};
    StageEvolve::View::Create()->AnimeOpenArea(area, [title, closed = std::move(closed)] {
        if (StageEvolve::View* const view = StageEvolve::View::GetInstance()) view->AnimeEvolveAreaTitle(closed, title);
    });
}

void WorldOfHub::PlayMapComplete(MapElement map, int32_t difficulty, Done closed) {
    const auto close = [closed = std::move(closed)] {
        StageOpen::View::Close();
        closed();
    };
    StageOpen::View::Create()->dispOpenStage(close, map, difficulty);
}

void WorldOfHub::PlayTreeOpening(Done closed) {
    const auto leave = [closed = std::move(closed)] {
        if (StageOpen::View* const view = StageOpen::View::GetInstance()) view->dispOpenOutTree(closed);
    };
    StageOpen::View::Create()->dispOpenTree(leave);
}

void WorldOfHub::PlayTreeInfo(Done closed) { StageOpen::View::Create()->dispOpenTreeInfo(std::move(closed)); }

void WorldOfHub::PlayStageTips(int32_t picture, Done closed) {
    StageOpen::View* const view = StageOpen::View::Create();
    view->dispAllClear(std::move(closed), picture);
    view->AllClearLoad();
}

void WorldOfHub::PlayEventClear(const std::string& name, MapElement map, Done closed) {
    EventClear::View::Create()->dispStageClear(name, std::move(closed), map);
}

void WorldOfHub::PlayStoryAreaClear(const std::string& area, Done closed) {
    Story::StoryClearProductionView::Create()->dispOpenStage(std::move(closed), area);
}

void WorldOfHub::PlayCloudOpening(Done lift, Done closed) {
    StageOpen::OpenCloudView* const clouds = StageOpen::OpenCloudView::Create();
    clouds->onOpenCloudEvent = std::move(lift);
    clouds->onCloseEvent = [closed = std::move(closed)] {
        if (StageOpen::OpenCloudView* const view = StageOpen::OpenCloudView::GetInstance()) view->Close();
        closed();
    };
}

}  // namespace Ivra::Scenes::Map
