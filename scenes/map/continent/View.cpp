/*
 * Puts up the continent map, ties its stage buttons, roads and zoom to the player's progress, and
 * answers questions about stages and places. Create instantiates the layout, and Build then works
 * across frames: it starts the continents, waits for their loading, sets up stages, roads and
 * clouds, and at the end lets the map target take its limits. Static calls and a hook in
 * QuestProgress reach the view through the shared instance pointer. Stages are found either in
 * btnQuestList or by asking the continents in turn.
 */
#include "scenes/map/continent/View.h"

#include <algorithm>
#include <utility>

#include "api/quest/Quest.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/BundleLoad.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/draw/Camera.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/map/continent/BtnQuest.h"
#include "scenes/startup/performance/QualityManager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Engine::Vector3;
using Util::Context;

Vector3 View::DEFAULT_MAP_POS() {
    // The same depth as MapTarget::MinZoom, so the default view is also the nearest one; the two
    // factors of 8 belong together.
    return {0, 2.5f, 8 * Setting::Option::Performance::QualityManager::CalcScreenHeightRatioByBaseHeight()};
}

// Gives back the view that is already there, and null when the layout cannot be had. instance is
// set by OnCreate, not here. Build may still be waiting when this returns, so a caller must not
// expect finished continents.
View* View::Create() {
    if (instance) return instance;
    const auto layout = Engine::Resources::LoadTemplate("Prefabs/Map/Continent/continents");
    View* const view = layout ? layout->Instantiate<View>() : nullptr;
    if (!view) return nullptr;
    view->Setup();
    view->StartRoutine(view->Build());
    return view;
}

Engine::Routine View::Build() {
    for (const auto& continent : continents) {
        continent->Init(this, nullptr);
        for (const auto& [id, area] : Context::data().GetMapAreaData(static_cast<int32_t>(continent->mapID)))
            continent->replaceChip(id);
    }
    const auto isLoaded = [](const auto& continent) { return continent->isLoadEnd(); };
    while (!std::ranges::all_of(continents, isLoaded)) co_await Engine::NextFrame{};
    for (const auto& continent : continents) {
        if (continent->stageHolder) continent->SetupStageObject(continent->stageHolder, btn_resource);
    }
    initRoadStat();
    cloudCheck();
    // Comes last because SetUp asks getPlayerPos for a button, and one that is not registered yet
    // would put the player at the zero vector.
    if (mapTarget) mapTarget->SetUp();
}

void View::OnCreate() {
    instance = this;
    // The hook can outlive the view, so it captures nothing and looks at instance; without a view
    // it answers -1.
    Common::QuestProgress::getLastMapStageID = [](MapElement map) {
        return instance ? instance->getLastMapStageID(map) : -1;
    };
}

void View::OnFirstFrame() {
    setProjectionMode_isOrthographic(false);
    if (!mapDrag) return;
    // The target may keep this listener longer than the view lives, hence the checked reference
    // instead of a bare this.
    mapDrag->addOnChangeZoomRate([self = Engine::Ref<View>(this)](MapTarget::ZOOM zoom) {
        if (self) self->OnZoomChangeAction(zoom);
    });
}

void View::OnDestroy() {
    // A view destroyed after its successor was made must leave the new pointer alone.
    if (instance == this) instance = nullptr;
}

void View::Setup() {
    Engine::Camera* const camera = Engine::Camera::Main();
    if (auto* const canvas = gameObject->GetComponent<Engine::Canvas>()) canvas->camera = camera;
    if (camera) camera->isClearing = false;
}

void View::setProjectionMode_isOrthographic(bool isOrthographic) {
    Engine::Camera* const camera = Engine::Camera::Main();
    if (!camera) return;
    camera->isOrthographic = isOrthographic;
    if (!isOrthographic) camera->fieldOfView = 55;
    // A perspective projection needs a near plane above 0; an orthographic one may start behind
    // the camera.
    camera->nearPlane = isOrthographic ? -550 : 0.01f;
    camera->SetEnabled(true);
}

MapContinentHolder* View::GetContentHolder(int32_t mapId) const {
    const auto found = std::ranges::find_if(continents, [&](const auto& continent) {
        return continent && static_cast<int32_t>(continent->mapID) == mapId;
    });
    return found == continents.end() ? nullptr : found->Get();
}

Vector3 View::GetAreaPos(int32_t mapId, int32_t areaIndex) const {
    const MapContinentHolder* const continent = GetContentHolder(mapId);
    return continent ? continent->GetAreaPosition(areaIndex) : Vector3{};
}

void View::SetTarget(float x, float y, float z, float lerp) {
    // x and y name a place of the world and z a depth. lerp is in seconds, and 0 or less starts no
    // glide.
    if (mapDrag && mapTarget) mapTarget->SetHorming({x, y, z}, lerp);
}

void View::ResetTarget(float lerp) {
    if (mapTarget) mapTarget->ResetMapPosition(lerp);
}

void View::setEnableInput(bool isEnabled) {
    if (mapTarget) mapTarget->setEnableInput(isEnabled);
}

// Three steps hold the map still under a dialog: the flag makes IsEnableDrag refuse, MultiTap
// takes the two-finger callbacks off, and OnStopControl forgets the drag so that its release
// cannot start inertia. The last happens on closing too.
void View::DialogOpen(bool isOpen) {
    if (!mapDrag) return;
    mapDrag->isWindowOpen = isOpen;
    mapDrag->MultiTap(!isOpen);
    if (mapTarget) mapTarget->OnStopControl();
}

// The first button of a stage stays.
void View::addBtnQuestDic(int32_t stageId, BtnQuest* button) { btnQuestList.emplace(stageId, button); }

BtnQuest* View::getBtnQuest(int32_t stageId) const {
    const auto found = btnQuestList.find(stageId);
    return found == btnQuestList.end() ? nullptr : found->second.Get();
}

Vector3 View::getBtnQuestPos(int32_t stageId) const {
    const BtnQuest* const button = getBtnQuest(stageId);
    return button ? button->transform->Position() : Vector3{};
}

// There are two kinds of miss: with no continents the answer is a blank QuestSelect, and with
// continents that do not know the stage it is null. A result that is not null is therefore no
// proof that the stage was found.
View::Select View::getMapStat(int32_t stageId) const {
    if (continents.empty()) return std::make_shared<Common::QuestSelect>();
    for (const auto& continent : continents) {
        if (auto stage = continent->getQuestParam(stageId)) return stage;
    }
    return nullptr;
}

int32_t View::getDefaultStageID() const {
    return continents.empty() ? defaultStageID : continents.front()->getStageID(0);
}

int32_t View::getDefaultMapStageID(MapElement map) const {
    const MapContinentHolder* const continent = GetContentHolder(static_cast<int32_t>(map));
    return continent ? continent->getStageID(0) : -1;
}

int32_t View::getLastMapStageID(MapElement map) const {
    const MapContinentHolder* const continent = GetContentHolder(static_cast<int32_t>(map));
    return continent ? continent->getLastStageID() : -1;
}

void View::SetQuestAllButtonEnable(bool isEnabled) {
    for (const auto& [stageId, button] : btnQuestList) {
        // With isEnabled false the stage stays null, so a button goes off by the same path as one
        // without quests or events.
        const auto stage = button && isEnabled ? button->getStageData() : nullptr;
        const bool hasQuests = stage && stage->master && stage->individual &&
                               (!stage->individual->quest_list.empty() || !stage->individual->event_list.empty());
        if (button) button->SetButtonEnable(hasQuests);
    }
}

void View::SetQuestButtonEnable(int32_t questId) {
    SetQuestAllButtonEnable(false);
    for (const auto& [stageId, button] : btnQuestList) {
        const auto stage = button ? button->getStageData() : nullptr;
        if (!stage || !stage->master ||
            std::ranges::find(stage->master->quest_list, questId) == stage->master->quest_list.end())
            continue;
        button->SetButtonEnable(true);
        const Vector3 place = button->transform->Position();
        if (instance) instance->SetTarget(place.x, place.y, DEFAULT_MAP_POS().z, 0.1f);
    }
}

void View::enableQuestBtn(bool isEnabled) {
    for (const auto& continent : continents) continent->enableQuestBtn(isEnabled);
}

Engine::SceneObject* View::getBtnObject() {
    if (!btn_resourceObj && btn_resource) btn_resourceObj = btn_resource->Instantiate(transform);
    return btn_resourceObj;
}

void View::releaseBtnObj() {
    // Hidden, not destroyed, so getBtnObject finds it again and makes no second one.
    if (btn_resourceObj) btn_resourceObj->SetActive(false);
}

void View::CloseOpenEffect(int32_t stageId) {
    if (BtnQuest* const button = getBtnQuest(stageId)) button->CloseOpenEffect();
}

void View::pushButtonStatus() {
    const auto& progress = Context::data().GetQuestProgress();
    progress->initSquareState();
    for (const auto& continent : continents) continent->pushButtonStatus();
    progress->recordSquareStatus();
}

void View::updatePlayerPos(const Common::QuestSelect& stage) {
    const auto& data = stage.GetStageData();
    if (!data || !data->master) return;
    const auto& progress = Context::data().GetQuestProgress();
    const auto map = static_cast<MapElement>(data->master->map_id);
    progress->updateStageID(map, data->master->stage_id);
    progress->updatePlayerPrefsID(map, data->master->stage_id);
}

// Falls back step by step to a stage that can be shown. An event map with no event running gives
// way to the default stage; a stage below 0 or a missing map leads to the id in the preferences,
// then to the default. The stage must also be open and hold a quest or an event. So if progress
// says -1 and the preferences say 12, but 12 is closed, the default stage's button gives the
// place.
Vector3 View::getPlayerPos() {
    if (!instance) return {};
    const Util::IDataRepository& store = Context::data();
    const Common::QuestProgress& progress = *store.GetQuestProgress();
    MapElement map = progress.getMapElement();
    int32_t stageId = progress.getStageID();
    if (map >= MapElement::Event && !progress.eventProgress->isEvent()) {
        stageId = instance->getDefaultStageID();
        map = MapElement::Tree;
    }
    if (stageId < 0 || map == MapElement::None) {
        stageId = Common::QuestProgress::getPrefsStageID();
        if (stageId < 0) stageId = instance->getDefaultStageID();
    }
    const auto stage = store.GetStageData(stageId);
    const auto state = stage ? stage->individual : nullptr;
    const bool isThere = state && state->is_open && !(state->event_list.empty() && state->quest_list.empty());
    return instance->getBtnQuestPos(isThere ? stageId : instance->getDefaultStageID());
}

bool View::setPaintStage(int32_t stageId) {
    const Select stage = getMapStat(stageId);
    MapContinentHolder* const continent = stage ? GetContentHolder(static_cast<int32_t>(stage->mapID)) : nullptr;
    return continent && continent->updateRoadPaint(stage.get());
}

void View::setWalkStage(int32_t stageId, std::function<void()> callback) {
    const Select stage = getMapStat(stageId);
    MapContinentHolder* const continent = stage ? GetContentHolder(static_cast<int32_t>(stage->mapID)) : nullptr;
    // Without a stage or a continent the callback is dropped uncalled, so a caller must not wait
    // for it blindly.
    if (continent) continent->updateRoadWalk(stage.get(), std::move(callback));
}

void View::initRoadStat() {
    for (const auto& continent : continents) continent->initRoadPaint();
    initZoomFukidashiStat();
}

void View::OnZoomChangeAction(MapTarget::ZOOM zoom) {
    isZoomOut = zoom == MapTarget::ZOOM::MAX && Context::data().GetQuestProgress()->isStartFlower;
    ChangeZoomPoint(isZoomOut);
}

void View::initZoomFukidashiStat() {
    const MapTarget* const target = mapDrag ? mapDrag->getMapTargetScript() : nullptr;
    // The listener hears of changes alone, so the present zoom is applied here directly.
    if (target) OnZoomChangeAction(target->GetZoom());
}

void View::ChangeZoomPoint(bool isZoomedOut) {
    for (const auto& continent : continents) continent->ChangeZoomPoint(isZoomedOut);
}

void View::loadBGCloud() {
    const auto& event = Context::data().GetQuestProgress()->eventProgress;
    if (event && !event->isEvent()) StartRoutine(LoadSky());
}

Engine::Routine View::LoadSky() {
    const bool isRich = Tutorial::TutorialManager::IsTutorialMainComplete() && Context::MapEffects;
    const std::string name = isRich ? "main_map_sky_high.prefab" : "main_map_sky_low.prefab";
    const Util::Ab::DataPtr data = Util::Ab::Manager::GetData(name);
    std::vector<Util::Ab::DataPtr> datas{data};
    co_await Util::LoadBundles(std::move(datas), false, {});
    const auto source = Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(data);
    // Checked after the wait, because another LoadSky may have finished in the meantime; the sky
    // is then not made twice.
    if (source && !bgCloudObj) bgCloudObj = source->Instantiate(bgCloudRoot);
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::View)
