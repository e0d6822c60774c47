/*
 * Passes requests for the world map on to whichever view is open at that moment: the map view for
 * areas and clouds, the continent view for roads, buttons and the player, and the stage list for
 * focus. No view is kept between calls. Each request looks its view up again, so one that has been
 * closed in the meantime is noticed and not used. Where the caller waits for a callback and the
 * map or road view is missing, the callback runs at once, so that a chain of events goes on. The
 * Play methods differ in that they create their overlay themselves and hand the callback to it.
 */
#include "scenes/map/scene/WorldOfHub.h"

#include <utility>

#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/home/Home.h"
#include "scenes/map/continent/BtnQuest.h"
#include "scenes/map/continent/View.h"
#include "scenes/map/productions/ClearPanels.h"
#include "scenes/map/productions/StageEvolve.h"
#include "scenes/map/productions/StageOpen.h"
#include "scenes/map/stagelist/MapStageListView.h"
#include "scenes/map/world/MapAreaManager.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map {

// The one instance is built at the first call and lives until the program ends. The registered
// pointer therefore never dangles, and opening again after Close registers the same object.
void WorldOfHub::Open() {
    static WorldOfHub world;
    SetCurrent(&world);
}

void WorldOfHub::Close() { SetCurrent(nullptr); }

// Without a map view, complete runs before this returns, so it must hold something callable and
// the caller must be ready for it that early. Only one branch of the conditional is evaluated, so
// the move never empties the callback that the other branch calls.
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

// False means that there is no map view, or that it has no manager for this map, so a caller can
// tell that nothing was switched. True says nothing about whether the area exists within the map.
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

// The adventure check comes first and ends the call, so FocusMap is only reached for other stages.
// An unknown stage or a closed list leaves everything as it was. The stage itself must not be
// nullptr.
void WorldOfHub::LookAt(std::shared_ptr<Common::QuestSelect> stage) {
    auto& store = Util::Context::data();
    // The stage from which one leaves for an adventure has no quests of its own.
    if (store.AdventureDataRepository().GetEventID(stage->stageID) >= 0) return Home::Control::ChangeAdventureMap();
    const auto row = store.GetStageBaseByStageId(stage->stageID);
    MapStageListView* const list = MapStageListView::GetInstance();
    if (row && list) list->FocusMap(row->map_id);
}

void WorldOfHub::EnableTouch(bool isEnabled) {
    if (View* const roads = View::getInstance()) roads->setEnableInput(isEnabled);
}

bool WorldOfHub::HasRoads() const { return View::getInstance(); }

void WorldOfHub::ObjectDisp(bool isDisp) {
    if (View* const roads = View::getInstance()) roads->ObjectDisp(isDisp);
}

WorldOfHub::Vector3 WorldOfHub::DefaultPosition() const { return View::DEFAULT_MAP_POS(); }

WorldOfHub::Vector3 WorldOfHub::PlayerPosition() const { return View::getPlayerPos(); }

// Without roads this is a default Vector3, which looks like any other position. Ask HasRoads first
// where the difference matters.
WorldOfHub::Vector3 WorldOfHub::AreaPosition(int32_t mapId, int32_t areaIndex) const {
    const View* const roads = View::getInstance();
    return roads ? roads->GetAreaPos(mapId, areaIndex) : Vector3{};
}

// Having no roads and having no button for the stage give the same empty result. The position is
// only asked for once the button is known to be there.
std::optional<WorldOfHub::Vector3> WorldOfHub::ButtonPosition(int32_t stageId) const {
    const View* const roads = View::getInstance();
    if (!roads || !roads->getBtnQuest(stageId)) return std::nullopt;
    return roads->getBtnQuestPos(stageId);
}

void WorldOfHub::OpenButton(int32_t stageId) {
    const View* const roads = View::getInstance();
    if (BtnQuest* const button = roads ? roads->getBtnQuest(stageId) : nullptr) button->openButton(true);
}

void WorldOfHub::CloseOpenEffect(int32_t stageId) {
    if (View* const roads = View::getInstance()) roads->CloseOpenEffect(stageId);
}

void WorldOfHub::PushButtonStatus() {
    if (View* const roads = View::getInstance()) roads->pushButtonStatus();
}

// Also false while there are no roads, not only when the view declines to paint.
bool WorldOfHub::PaintRoad(int32_t stageId) {
    View* const roads = View::getInstance();
    return roads && roads->setPaintStage(stageId);
}

void WorldOfHub::WalkTo(int32_t stageId, Done arrived) {
    View* const roads = View::getInstance();
    roads ? roads->setWalkStage(stageId, std::move(arrived)) : arrived();
}

void WorldOfHub::PlacePlayer(const Common::QuestSelect& stage) {
    if (View* const roads = View::getInstance()) roads->updatePlayerPos(stage);
}

void WorldOfHub::ShowPlace(const Vector3& place, float seconds) {
    if (View* const roads = View::getInstance()) roads->SetTarget(place.x, place.y, place.z, seconds);
}

// Made to be called again and again until it returns true. Each call sets the target anew and then
// asks whether the camera has arrived. Without a target it returns true, or a caller waiting for
// the end of the move would wait forever.
bool WorldOfHub::MoveCamera(const Vector3& position, float seconds) {
    const View* const roads = View::getInstance();
    MapTarget* const target = roads ? roads->mapTarget.Get() : nullptr;
    if (!target) return true;
    target->SetTargetPosition(position, seconds);
    if (!target->GetIsHomingEnd()) return false;
    // If the flag stayed set, the first call for the next move would find it and report an arrival
    // before the camera had got there.
    target->SetIsHomingEnd(false);  // for the next one
    return true;
}

void WorldOfHub::PlayAreaOpening(const Http::Quest::Area& area, Done closed) {
    const MapView* const world = MapView::GetInstance();
    const MapAreaManager* const map = world ? world->GetAreaManager(area.map_id) : nullptr;
    if (!map || !map->GetAreaView(area.area_id)) return closed();  // there is nothing to show of it
    // Copied out of area now, because area is only a reference and the title is shown later, when
    // the caller's object may be gone.
    const StageEvolve::EvolveParam title{static_cast<MapElement>(area.map_id), area.area_id, area.level};
    // Two steps on one overlay: first the area opens, then its title plays, and closed goes along
    // to the end of the second.
    StageEvolve::View::Create()->AnimeOpenArea(area, [title, closed = std::move(closed)] {
        if (StageEvolve::View* const view = StageEvolve::View::GetInstance()) view->AnimeEvolveAreaTitle(closed, title);
    });
}

void WorldOfHub::PlayMapComplete(MapElement map, int32_t difficulty, Done closed) {
    // The overlay is closed before the caller goes on, so whatever closed starts next doesn't find
    // this one still open.
    const auto close = [closed = std::move(closed)] {
        StageOpen::View::Close();
        closed();
    };
    StageOpen::View::Create()->dispOpenStage(close, map, difficulty);
}

// The tree comes in with dispOpenTree. When that is over, leave starts dispOpenOutTree on the same
// overlay, and only this second step receives closed.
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

void WorldOfHub::PlayStoryAreaClear(const std::string& area, Done closed) {
    Story::StoryClearProductionView::Create()->dispOpenStage(std::move(closed), area);
}

// The two callbacks belong to different moments: lift to the opening of the clouds, closed to the
// end. At the end the view is closed first, if it is still there, and then the caller goes on.
void WorldOfHub::PlayCloudOpening(Done lift, Done closed) {
    StageOpen::OpenCloudView* const clouds = StageOpen::OpenCloudView::Create();
    clouds->onOpenCloudEvent = std::move(lift);
    clouds->onCloseEvent = [closed = std::move(closed)] {
        if (StageOpen::OpenCloudView* const view = StageOpen::OpenCloudView::GetInstance()) view->Close();
        closed();
    };
}

}  // namespace Ivra::Scenes::Map
