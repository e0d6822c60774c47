/*
 * Builds the map world from asset bundles and moves a background camera over it. Both SetupMapView
 * overloads collect bundles and pass them to Load; its routine LoadWorld waits for them, places
 * maps, sky and areas, and calls back when the last area is in. Icons, camera targets and culling
 * go through mapAreaManagerDict, so they find nothing before the maps are placed. When isGenokai_
 * is set only the sky is placed, and camera moves and the player's piece are skipped. MapManager
 * stands apart from this and projects two corners of an object into the main camera's picture.
 */
#include "scenes/map/world/MapView.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "api/storymap/StoryMap.h"
#include "data/cards/MapElement.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "engine/input/Physics.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/map/scene/Model.h"
#include "scenes/map/world/MapAreaManager.h"
#include "scenes/tutorial/TutorialManager.h"
#include "widgets/motion/SmoothTweens.h"

namespace Ivra::Scenes::Map {

using Engine::Vector3;
using Util::Context;
using Util::IDataRepository;
using MAP_STATUS = IDataRepository::MAP_STATUS;

namespace {

constexpr float kSmoothTime = 0.2f;
constexpr float kArrived = 5;  // units per second
// Orthographic sizes, so a smaller one looks closer: from the whole world at 290 down to a single
// stage at 90.
constexpr float kWorldSize = 290, kMapSize = 240, kAreaSize = 150, kStageSize = 90;
constexpr float kRange = 10, kStageRange = 3;
constexpr int32_t kTree = static_cast<int32_t>(MapElement::Tree);

// Callbacks are optional, and calling an empty std::function would throw.
void Call(const MapView::Done& callback) {
    if (callback) callback();
}

}  // namespace

MapView* MapView::Create(const std::string& sceneId) {
    // An existing view is handed back as it is: sceneId has no effect then, and Setup doesn't run
    // again.
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<MapView>("Prefabs/Map/map_view", nullptr, sceneId);
    if (instance) instance->Setup();
    return instance;
}

void MapView::Setup() {
    const Engine::SceneObject* const camera = Engine::SceneObject::Find("Camera_BG");
    cameraBg = camera ? camera->GetComponent<Engine::Camera>() : nullptr;
    // Without this camera the view still works: MoveCamera calls back at once, and zooming and
    // culling do nothing.
    if (!cameraBg) return;
    cameraBg->transform->SetLocalPosition({});
    cameraBg->viewport = rectCameraViewport;
    cameraBg->isOrthographic = true;
    cameraBg->orthographicSize = defaultOrthographicSize;
}

void MapView::SetupMapView(std::shared_ptr<Model> model, const Http::StoryMap::MapDetail& mapDetail, Done callback) {
    Datas datas;
    if (const auto map = Util::Ab::Manager::GetData(mapDetail.map_view_prefab_name)) {
        mapAbDataDict[mapDetail.story_map_id] = map;
        datas.push_back(map);
    }
    AddAreas(datas, mapDetail.story_map_id);
    Load(std::move(model), std::move(datas), std::move(callback));
}

void MapView::SetupMapView(std::shared_ptr<Model> model, std::optional<std::vector<int32_t>> mapIdList, Done callback) {
    Datas datas;
    // No list counts as an empty one. An id without a map bundle is skipped together with its
    // areas.
    for (const int32_t id : mapIdList.value_or(std::vector<int32_t>())) {
        const auto map = Util::Ab::Manager::GetData("map_view_" + std::to_string(id) + ".prefab");
        if (!map) continue;
        mapAbDataDict[id] = map;
        datas.push_back(map);
        AddAreas(datas, id);
    }
    Load(std::move(model), std::move(datas), std::move(callback));
}

// Only adds the areas' bundles to the batch. For maps that aren't story maps PlaceAreas later asks
// for the same bundles and has them instantiated.
void MapView::AddAreas(Datas& datas, int32_t mapId) const {
    for (const auto& [id, area] : Context::data().GetMapAreaData(mapId)) {
        if (auto bundle = GetAreaObjectAbData(*area)) datas.push_back(std::move(bundle));
    }
}

// The numbers are padded with zeros: map 12, area 3, level 1 gives map_area_0012_03_01.prefab. As
// the level is part of the name, each level of an area has an object of its own.
Util::Ab::DataPtr MapView::GetAreaObjectAbData(const Http::Quest::Area& area) {
    return Util::Ab::Manager::GetData(
        Engine::Format("map_area_{0:0000}_{1:00}_{2:00}", {area.map_id, area.area_id, area.level}) + ".prefab");
}

void MapView::Load(std::shared_ptr<Model> model, Datas datas, Done callback) {
    // Kept before the routine starts, because the placing and later the icons read it. The model
    // must not be null, as it is used right away.
    mapModel = std::move(model);
    isGenokai_ = mapModel->IsGenokai();
    if (const auto sky = Util::Ab::Manager::GetData(SkyName())) datas.push_back(sky);
    StartRoutine(LoadWorld(std::move(datas), std::move(callback)));
}

Engine::Routine MapView::LoadWorld(Datas datas, Done callback) {
    co_await Util::LoadBundles(std::move(datas), false, {});
    // The maps must come before the areas: PlaceAreas goes through mapAreaManagerDict, which
    // PlaceMaps fills.
    if (!isGenokai_) PlaceMaps();
    PlaceSky();
    if (!isGenokai_) PlaceAreas();
    // The areas load in routines of their own, and each manager counts those still open. The
    // callback waits, frame by frame, until no manager has one left; a manager that has gone
    // meanwhile no longer holds it up.
    const auto isLoading = [](const auto& entry) { return entry.second && entry.second->IsLoading(); };
    while (std::ranges::any_of(mapAreaManagerDict, isLoading)) co_await Engine::NextFrame{};
    Call(callback);
}

void MapView::PlaceMaps() {
    mapAreaManagerDict.clear();
    for (const auto& [id, bundle] : mapAbDataDict) {
        const auto source = Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(bundle);
        if (source) mapAreaManagerDict[id] = source->Instantiate<MapAreaManager>(objMapRoot->transform);
    }
    // Entries whose prefab gave no manager are dropped, since PlaceAreas calls the managers
    // without a test.
    std::erase_if(mapAreaManagerDict, [](const auto& entry) { return !entry.second; });
}

void MapView::PlaceAreas() {
    for (const auto& [id, manager] : mapAreaManagerDict) {
        // A story map takes its areas from the model, which must have its StoryAreaList by now;
        // other maps take theirs from the store, leaving out areas that have no bundle.
        if (mapModel->IsStoryMap()) {
            manager->SetupAreaObject(*mapModel->StoryAreaList, *mapModel);
            continue;
        }
        MapAreaManager::AreaBundles areas;
        for (const auto& [areaId, area] : Context::data().GetMapAreaData(id)) {
            if (auto bundle = GetAreaObjectAbData(*area)) areas.emplace_back(area, std::move(bundle));
        }
        manager->SetupAreaObject(areas, *mapModel);
    }
}

std::string MapView::SkyName() {
    // The rich sky needs both the finished main tutorial and the effects setting; if either is
    // missing, the low version is taken.
    const bool isRich = Tutorial::TutorialManager::IsTutorialMainComplete() && Context::MapEffects;
    switch (Context::data().SaveMapStatus) {
        case MAP_STATUS::NORMAL:
            return isRich ? "main_map_sky_high.prefab" : "main_map_sky_low.prefab";
        case MAP_STATUS::ADVENTURE:
            return isRich ? "eff_map_event_bg00.prefab" : "eff_map_event_bg00_low.prefab";
        default:
            return "";
    }
}

void MapView::PlaceSky() {
    // The name is worked out again here, so the map status and the effects setting have to be the
    // same as when Load put the sky into the batch.
    const auto bundle = Util::Ab::Manager::GetData(SkyName());
    const auto sky = bundle ? Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(bundle) : nullptr;
    if (sky) sky->Instantiate(objSkyRoot->transform);
}

MapAreaManager* MapView::GetAreaManager(int32_t map_id) const {
    const auto found = mapAreaManagerDict.find(map_id);
    return found == mapAreaManagerDict.end() ? nullptr : found->second.Get();
}

// A true result also proves that the map has a manager, which is why the SetTarget methods use
// GetAreaManager's result without testing it.
bool MapView::HasIcons(int32_t mapId) const {
    const MapAreaManager* const manager = GetAreaManager(mapId);
    return manager && manager->IconManager().HasQuestIcon();
}

void MapView::MoveCamera(const Vector3& target, Done complete) {
    constexpr float kAbove = 20;  // what is looked at stands a little below the middle
    if (isGenokai_ || !cameraBg) return Call(complete);
    if (!tweenPos) tweenPos = gameObject->AddComponent<Common::TweenPosition>();
    // A target at {30, 50, 5} sends the camera to {30, 70, 0}. A height of exactly 0 gets no
    // offset, so that ResetTarget comes back to the origin, where Setup put the camera.
    const Vector3 goal{target.x, target.y == 0 ? 0 : target.y + kAbove, 0};
    tweenPos->MoveTo(cameraBg->gameObject, goal, kSmoothTime, std::move(complete), kArrived);
}

void MapView::ZoomCamera(float toValue, float acceptableRange) {
    if (isGenokai_ || !cameraBg) return;
    if (!tweenValue) tweenValue = gameObject->AddComponent<Common::TweenValue>();
    // The tween calls this over the coming frames, so it holds its own reference to the camera and
    // tests it each time.
    const auto zoom = [camera = cameraBg](float size) {
        if (camera) camera->orthographicSize = size;
    };
    tweenValue->ValueTo(cameraBg->orthographicSize, toValue, kSmoothTime, zoom, acceptableRange);
}

// Everything may come into the picture on the way. Having arrived, the areas of other maps that lie beside it are
// hidden.
void MapView::LookAt(const Vector3& place, float size, float range, int32_t mapId, Done complete) {
    // The caller's callback runs first and might remove this view, so self is tested only after
    // it.
    const auto arrived = [self = Engine::Ref<MapView>(this), mapId, complete = std::move(complete)] {
        Call(complete);
        if (self) self->CullingAreaObject(mapId);
    };
    MoveCamera(place, arrived);
    ZoomCamera(size, range);
}

// Without icons on the map the camera stays where it is and the callback comes at once. Unlike the
// area and stage targets this one doesn't go through LookAt, so it leaves the culling alone.
void MapView::SetTarget(int32_t map_id, Done complete) {
    if (!HasIcons(map_id)) return Call(complete);
    MoveCamera(GetAreaManager(map_id)->transform->Position(), std::move(complete));
    ZoomCamera(kMapSize, kRange);
}

void MapView::SetTargetArea(int32_t map_id, int32_t area_id, Done complete) {
    if (!HasIcons(map_id)) return Call(complete);
    ResetCullingAreaObject();
    LookAt(GetAreaManager(map_id)->GetAreaWorldPosition(area_id), kAreaSize, kRange, map_id, std::move(complete));
}

void MapView::SetTargetQuest(const StageButtonData& stageButtonData, Done complete) {
    const int32_t mapId = stageButtonData.mapId;
    if (!HasIcons(mapId)) return Call(complete);
    ResetCullingAreaObject();
    Vector3 place;
    // For a stage without an icon the camera stays put, though the hidden areas have already been
    // shown again.
    if (!TryGetQuestIconPosition(mapId, stageButtonData.stageId, place)) return Call(complete);
    LookAt(place, kStageSize, kStageRange, mapId, std::move(complete));
}

void MapView::ResetTarget() {
    ResetCullingAreaObject();
    MoveCamera({}, {});
    ZoomCamera(kWorldSize, kRange);
}

// Works at once, without a tween, and opens the viewport from rectCameraViewport to the full
// screen. The zoom is left as it is.
void MapView::ResetCamera() {
    if (!cameraBg) return;
    cameraBg->transform->SetLocalPosition({});
    cameraBg->viewport = {0, 0, 1, 1};
}

void MapView::CullingAreaObject(int32_t select_map_id) {
    for (const auto& [id, manager] : mapAreaManagerDict) {
        // The selected map is passed over as a whole, so its areas stay visible however far out
        // they lie.
        if (id != select_map_id && manager && cameraBg) manager->CullingAreaObject(*cameraBg);
    }
}

void MapView::ResetCullingAreaObject() {
    for (const auto& [id, manager] : mapAreaManagerDict) {
        if (manager) manager->ResetCulling();
    }
}

void MapView::SetupStageIcon(int32_t mapId) {
    MapAreaManager* const manager = GetAreaManager(mapId);
    if (!manager) return;
    manager->IconManager().SetupStageIcon(mapModel->StoryStageList);
    // With no stage in progress the piece is left as it was.
    if (const auto stage = mapModel->ProgressStageDetail()) SetPlayerCircle(mapId, stage->story_stage_id);
}

void MapView::SetupStageIcon(bool active, int32_t setMapId) {
    // Switching off clears the icons of all maps, whatever setMapId says, and hides the piece
    // without destroying it, so that SetPlayerCircle can show it again.
    if (!active) {
        for (const auto& [id, manager] : mapAreaManagerDict) {
            if (manager) manager->IconManager().Init();
        }
        if (playerPiece) playerPiece->gameObject->SetActive(false);
        return;
    }
    MapAreaManager* const manager = GetAreaManager(setMapId);
    if (!manager) return;
    manager->IconManager().SetupStageIcon(setMapId);
    const IDataRepository& store = Context::data();
    int32_t progress = store.GetNewContinentProgress();
    // On an adventure the last open stage that has quests wins, as each one overwrites the one
    // before. If the stages' first quests are 101, 102 and 103 and the first two stages are open,
    // the piece goes to 102. With none open, the continent progress stands.
    if (store.SaveMapStatus == MAP_STATUS::ADVENTURE) {
        for (const auto& [id, stage] : store.GetStageDataListByMapId(setMapId)) {
            const bool isOpen = stage->individual && stage->individual->is_open;
            if (isOpen && !stage->master->quest_list.empty()) progress = stage->master->quest_list.front();
        }
    }
    PlacePlayerAt(setMapId, progress);
}

void MapView::SetupStageIcon_MainTutorial() {
    MapAreaManager* const manager = GetAreaManager(kTree);
    if (!manager) return;
    manager->IconManager().SetupStageIcon(kTree);
    PlacePlayerAt(kTree, Context::data().GetNewContinentProgress());
}

// Progress is kept as a quest, but icons are found by stage, so the quest is looked up first. An
// unknown quest leaves the piece where it is.
void MapView::PlacePlayerAt(int32_t mapId, int32_t questId) {
    const auto quest = Context::data().GetQuestData(questId);
    if (quest) SetPlayerCircle(mapId, quest->master->stage_id);
}

bool MapView::TryGetQuestIconPosition(int32_t mapId, int32_t stageId, Vector3& pos) const {
    // Cleared first, so that pos is the origin and not an old value when the result is false.
    pos = {};
    const MapAreaManager* const manager = GetAreaManager(mapId);
    if (!manager) return false;
    const QuestIconManager& icons = manager->IconManager();
    // Icons of a story map are found by their position number, which the model knows for the
    // stage; on other maps the icon itself knows its stages.
    return mapModel->IsStoryMap()
               ? icons.TryGetQuestIconPositionByPosIndex(mapModel->GetStageIconPosIndex(stageId), pos)
               : icons.TryGetQuestIconPosition(stageId, pos);
}

void MapView::SetPlayerCircle(int32_t mapId, int32_t stageId) {
    Vector3 place;
    if (isGenokai_ || !TryGetQuestIconPosition(mapId, stageId, place)) return;
    // Made on first need and then reused. It hangs under the root of all maps, so one piece can
    // move from map to map, and it is placed by world position for the same reason.
    if (!playerPiece) {
        const auto source = Engine::Resources::LoadTemplate("Prefabs/Map/player_circle");
        playerPiece = source ? source->Instantiate<PlayerPiece>(objMapRoot->transform) : nullptr;
        if (!playerPiece) return;
    }
    const std::string icon = mapModel->GetPlayerIconImageName(stageId);
    // Without a name the piece keeps the picture it has.
    if (!icon.empty()) playerPiece->SetPlayerIconImage(icon);
    playerPiece->gameObject->SetActive(true);
    playerPiece->transform->SetPosition(place);
    playerPiece->SetBossRateInfo();
}

void MapView::SetPlayerPieceBossRateInfo() {
    if (playerPiece) playerPiece->SetBossRateInfo();
}

void MapView::SetPlayerPieceBonusObjSize(PlayerPiece::InfoBonusSize size) {
    if (playerPiece) playerPiece->SetSize(size);
}

void MapManager::OnCreate() {
    // Both corner objects are made before the early return below, because OnFrame uses them
    // without a test. Without a collider the half sizes stay 0, and both corners fall onto the
    // object's own position.
    RightBottomObj = Engine::SceneObject::Create("RightBottom", transform);
    LeftTopObj = Engine::SceneObject::Create("LeftTop", transform);
    const auto* const volume = root ? root->GetComponent<Engine::BoxCollider>() : nullptr;
    if (!volume) return;
    size_x = volume->size.x / 2;
    size_y = volume->size.y / 2;
}

void MapManager::OnFrame() {
    // The corners are children of this object, so its scale and rotation are already in the world
    // positions read from them.
    RightBottomObj->transform->SetLocalPosition({size_x, -size_y, 0});
    LeftTopObj->transform->SetLocalPosition({-size_x, size_y, 0});
    const Vector3 leftTop = LeftTopObj->transform->Position();
    const Engine::Camera* const camera = Engine::Camera::Main();
    // PrevPos is written only at the very end, so a frame without a main camera is made up for in
    // a later one.
    if (leftTop == PrevPos || !camera) return;
    // Pixels become shares: x = 480 on a picture 1920 wide gives 0.25. The depth in z is passed on
    // unscaled.
    const auto toShare = [camera](const Vector3& world) {
        const Vector3 pixel = camera->WorldToScreen(world);
        return Vector3{pixel.x / static_cast<float>(camera->PixelWidth()),
                       pixel.y / static_cast<float>(camera->PixelHeight()), pixel.z};
    };
    LeftTop_view = toShare(leftTop);
    RightBottom_view = toShare(RightBottomObj->transform->Position());
    if (root) root->SetActive(true);
    PrevPos = leftTop;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapView)
REGISTER_COMPONENT(Ivra::Scenes::Map::MapManager)
VIEW_TEMPLATE("Prefabs/Map/map_view", Ivra::Scenes::Map::MapView)
