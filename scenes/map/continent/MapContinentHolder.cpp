#include "scenes/map/continent/MapContinentHolder.h"

#include <utility>

#include "api/quest/Quest.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/map/continent/BtnHolder.h"
#include "scenes/map/continent/BtnQuest.h"
#include "scenes/map/continent/View.h"
#include "scenes/map/scene/Control.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Engine::Vector3;
using Util::Context;

areaPartsObj::areaPartsObj(Engine::SceneObject* chip)
    : obj(chip), text(chip->GetComponentInChildren<Engine::Text>(true)) {}

void MapContinentHolder::Init(View* view, Control* control) {
    mapView = view;
    mapCtrl = control;
    isMapDev = view->isDebugMap;
}

Util::Ab::DataPtr MapContinentHolder::GetAreaObjectAbData(const Http::Quest::Area& area) const {
    const bool isRich = Tutorial::TutorialManager::IsTutorialMainComplete() &&
                        Setting::PrefsManager::GetBool("MAP_EFFECTS_OPTION", false);
    const std::string name =
        Engine::Format("map_{0}_{1:00}_{2:00}", {ContinentName, area.area_id - 1, area.level}) + ".prefab";
    return Util::Ab::Manager::GetData(isRich ? name : "low_" + name);
}

MapContinentHolder::AreaBundles MapContinentHolder::GetLoadAreaObjectData(const std::vector<AreaPtr>& areas) const {
    AreaBundles bundles;
    if (isMapDev) return bundles;
    for (const AreaPtr& area : areas) bundles.emplace_back(area, GetAreaObjectAbData(*area));
    return bundles;
}

void MapContinentHolder::CallbackAreaAbLoad(const AreaBundles& areas) {
    for (const auto& [area, bundle] : areas) {
        --totalLoadItem;  // also when there is no such object
        const auto chip = bundle ? Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(bundle) : nullptr;
        if (chip) SetupAreaObject(*area, chip);
    }
}

void MapContinentHolder::SetupAreaObject(const Http::Quest::Area& area, const Engine::TemplateAsset& chip) {
    const auto place = static_cast<size_t>(area.area_id - 1);
    if (place >= ChipPos.size() || area_parts_dict.contains(area.area_id)) return;
    Engine::SceneObject* const placed = chip->Instantiate(ChipPos[place]->transform);
    placed->transform->SetLocalScale({1, 1, 1});
    placed->transform->SetLocalPosition({});
    area_parts_dict.emplace(area.area_id, areaPartsObj(placed));
}

void MapContinentHolder::SetupStageObject(const Engine::TemplateAsset& stageHolder,
                                          const Engine::TemplateAsset& questButton) {
    btnHolder = stageHolder->Instantiate<BtnHolder>();
    if (!btnHolder) return;
    btnHolder->Setup(questButton, mapView, transform);
    btnHolder->SetOnClickQuest([this](const auto& stage) { OnClickQuest(stage); });
    for (const auto& [stageId, stage] : Context::data().GetStageDataListByMapId(static_cast<int32_t>(mapID))) {
        if (!area_parts_dict.contains(stage->master->area_id)) btnHolder->SetActiveQuestBtn(stageId, false);
    }
    enableQuestBtn(Common::QuestProgress::prefsCloudOpen() || mapID == MapElement::Tree);
}

void MapContinentHolder::replaceChip(int32_t area_id) {
    removeChip(area_id);
    const AreaBundles areas =
        GetLoadAreaObjectData({Context::data().GetAreaData(static_cast<int32_t>(mapID), area_id)});
    if (areas.empty()) return;
    ++totalLoadItem;
    StartRoutine(LoadChips(areas));
}

Engine::Routine MapContinentHolder::LoadChips(AreaBundles areas) {
    std::vector<Util::Ab::DataPtr> bundles;
    for (const auto& entry : areas) bundles.push_back(entry.second);
    co_await Util::LoadBundles(std::move(bundles), false, {});
    CallbackAreaAbLoad(areas);
}

void MapContinentHolder::removeChip(int32_t areaId) {
    const auto chip = area_parts_dict.extract(areaId);
    if (!chip.empty() && chip.mapped().obj) Engine::SceneObject::Destroy(chip.mapped().obj);
}

void MapContinentHolder::Clean() {
    for (const auto& [id, chip] : area_parts_dict) {
        if (chip.obj) Engine::SceneObject::Destroy(chip.obj);
    }
    area_parts_dict.clear();
}

Engine::SceneObject* MapContinentHolder::GetAreaObject(int32_t area_id) const {
    const auto found = area_parts_dict.find(area_id);
    return found == area_parts_dict.end() ? nullptr : found->second.obj.Get();
}

Vector3 MapContinentHolder::GetAreaPosition(int32_t index) const {
    const bool exists = index >= 0 && static_cast<size_t>(index) < ChipPos.size();
    return exists ? ChipPos[static_cast<size_t>(index)]->transform->Position() : Vector3{};
}

Vector3 MapContinentHolder::GetStagePosition(int32_t stage_id) const {
    const BtnQuest* const button = btnHolder ? btnHolder->FindButton(stage_id) : nullptr;
    return button ? button->transform->Position() : Vector3{};
}

void MapContinentHolder::enableQuestBtn(bool isEnable) {
    if (btnHolder) btnHolder->gameObject->SetActive(isEnable);
}

void MapContinentHolder::initRoadPaint() {
    if (!btnHolder) return;
    btnHolder->initButtonStatus();
    btnHolder->initRoad();
}

void MapContinentHolder::pushButtonStatus() {
    if (btnHolder) btnHolder->pushButtonStatus();
}

bool MapContinentHolder::updateRoadPaint(const Common::QuestSelect* stage) {
    return stage && btnHolder && btnHolder->setPoint(stage->index);
}

void MapContinentHolder::updateRoadWalk(const Common::QuestSelect* stage, std::function<void()> callback) {
    if (stage && btnHolder) btnHolder->setWalkPoint(stage->index, std::move(callback));
}

std::shared_ptr<Common::QuestSelect> MapContinentHolder::getQuestParam(int32_t stageID) const {
    return btnHolder ? btnHolder->getParam(stageID) : nullptr;
}

void MapContinentHolder::ChangeZoomPoint(bool isZoomOut) {
    if (btnHolder) btnHolder->ChangeZoomPoint(isZoomOut);
}

int32_t MapContinentHolder::getStageID(int32_t index) const {
    const bool exists = btnHolder && index >= 0 && static_cast<size_t>(index) < btnHolder->questData.size();
    return exists ? btnHolder->questData[static_cast<size_t>(index)].getStageID() : -1;
}

int32_t MapContinentHolder::getLastStageID() const {
    return btnHolder ? getStageID(static_cast<int32_t>(btnHolder->questData.size()) - 1) : -1;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapContinentHolder)
