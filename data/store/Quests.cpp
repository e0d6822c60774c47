#include <algorithm>

#include "api/master/Quest.h"
#include "api/master/Wave.h"
#include "api/quest/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/cards/WaveData.h"
#include "data/store/Tables.h"
#include "data/store/model/DeckData.h"
#include "engine/base/Settings.h"

namespace Ivra::Util {

using Http::Quest::Area;
using Http::Quest::QuestInfo;
using Scenes::Common::QuestData;
using Scenes::Common::QuestProgress;
using Scenes::Common::StageData;
using Scenes::Common::WaveData;

namespace {

// Where the events of one type take place.
struct EventPlace {
    int32_t eventType;
    int32_t stageId;
};
constexpr EventPlace eventPlaces[] = {{1, 1000003}, {3, 2000001}, {4, 2000004}, {7, 2000002},
                                      {8, 2000005}, {9, 2000006}, {12, 2000007}};
constexpr int32_t eventTypesOnEventMap[] = {1, 3, 7, 8, 9, 12};

// Clearing a quest of an event on one of the first maps says nothing about the stage where it takes place.
bool CountsForStage(const Http::Quest::QuestBase& quest) {
    const bool isOnFirstMaps = quest.map_id >= static_cast<int32_t>(MapElement::Tree) &&
                               quest.map_id <= static_cast<int32_t>(MapElement::Dark);
    return !isOnFirstMaps || quest.event_id == 0;
}

}  // namespace

int32_t IDataRepository::UpdateQuestBase(std::vector<Http::Quest::QuestBase> rows) {
    tables_->questDatas.clear();
    tables_->questDataPerEventId.clear();
    for (const auto& row : Share(std::move(rows))) {
        const auto quest = std::make_shared<QuestData>(nullptr, row);
        if (tables_->questDatas.emplace(row->quest_id, quest).second) {
            tables_->questDataPerEventId[row->event_id].push_back(quest);
        }
    }
    return static_cast<int32_t>(tables_->questDatas.size());
}

int32_t IDataRepository::UpdateQuestData(const Records<QuestInfo>& quests) {
    for (const auto& info : quests) {
        if (const auto quest = info ? GetQuestData(info->quest_id) : nullptr) quest->UpdateIndividual(info);
    }
    return static_cast<int32_t>(tables_->questDatas.size());
}

std::shared_ptr<QuestData> IDataRepository::GetQuestData(int32_t questId) const {
    return Find(tables_->questDatas, questId);
}

const Records<QuestData>& IDataRepository::GetQuestDataListByEventId(int32_t event_id) const {
    return ListOf(tables_->questDataPerEventId, event_id);
}

bool IDataRepository::isQuestClear(int32_t mapId, int32_t level, int32_t stageId) const {
    const auto quest = GetQuestData(mapId * 100000 + stageId * 100 + level);
    return quest && quest->individual && quest->individual->is_clear;
}

void IDataRepository::makeClearQuestList() {
    tables_->clearDifficulty.clear();
    for (const auto& [questId, quest] : tables_->questDatas) {
        const bool isClear = quest->individual && quest->individual->is_clear;
        if (!isClear || !CountsForStage(*quest->master)) continue;
        tables_->clearDifficulty[quest->master->difficulty].insert(quest->master->stage_id);
    }
}

int32_t IDataRepository::getClearLevel(int32_t stageID) const {
    const auto& stages = tables_->clearDifficulty;
    // Difficulties count from 1 without gaps.
    for (auto difficulty = static_cast<int32_t>(stages.size()); difficulty > 0; --difficulty) {
        if (ListOf(stages, difficulty).contains(stageID)) return difficulty;
    }
    return 0;
}

int32_t IDataRepository::UpdateStageBase(std::vector<Http::Quest::StageBase> rows) {
    tables_->stageDatas.clear();
    tables_->stageBaseDict.clear();
    const auto count = static_cast<int32_t>(rows.size());
    for (const auto& row : Share(std::move(rows))) {
        tables_->stageDatas[row->map_id][row->stage_id] = std::make_shared<StageData>(nullptr, row);
        tables_->stageBaseDict[row->stage_id] = row;
    }
    return count;
}

void IDataRepository::UpdateStageData(const std::shared_ptr<Http::Quest::Stage>& stage) {
    const auto known = stage ? GetStageData(stage->map_id, stage->stage_id) : nullptr;
    if (!known) return;
    known->UpdateIndividual(stage);
    UpdateQuestData(stage->quest_list);
}

int32_t IDataRepository::UpdateStageData(const Records<Http::Quest::Stage>& stages) {
    for (const auto& stage : stages) UpdateStageData(stage);
    return static_cast<int32_t>(stages.size());
}

void IDataRepository::DeleteStageDatas(int32_t mapId) { tables_->stageDatas.erase(mapId); }

std::shared_ptr<StageData> IDataRepository::GetStageData(int32_t mapId, int32_t stageId) const {
    return Find(GetStageDataListByMapId(mapId), stageId);
}

std::shared_ptr<StageData> IDataRepository::GetStageData(int32_t stageId) const {
    for (const auto& [mapId, stages] : tables_->stageDatas) {
        if (auto stage = Find(stages, stageId)) return stage;
    }
    return nullptr;
}

const Table<StageData>& IDataRepository::GetStageDataListByMapId(int32_t mapId) const {
    return ListOf(tables_->stageDatas, mapId);
}

std::shared_ptr<const Http::Quest::StageBase> IDataRepository::GetStageBaseByStageId(int32_t stageId) const {
    return Find(tables_->stageBaseDict, stageId);
}

bool IDataRepository::isStageClear(int32_t mapID, int32_t stageID) const {
    const auto stage = GetStageData(mapID, stageID);
    return stage && stage->individual && std::ranges::any_of(stage->individual->quest_list, [](const auto& quest) {
               return quest && quest->is_clear;
           });
}

int32_t IDataRepository::UpdateAreaData(const std::optional<Records<Area>>& areas) {
    if (!areas) return 0;
    tables_->areaDatas.clear();
    for (const auto& area : *areas) {
        if (area && area->map_id != 0) tables_->areaDatas[area->map_id][area->area_id] = area;
    }
    return static_cast<int32_t>(tables_->areaDatas.size());
}

const Table<Area>& IDataRepository::GetMapAreaData(int32_t mapId) const { return ListOf(tables_->areaDatas, mapId); }

int32_t IDataRepository::totalAreaNum(int32_t mapId) const {
    return static_cast<int32_t>(GetMapAreaData(mapId).size());
}

std::shared_ptr<Area> IDataRepository::GetAreaData(int32_t mapId, int32_t areaID) const {
    auto area = Find(GetMapAreaData(mapId), areaID);
    return area ? area : std::make_shared<Area>(Area{.map_id = mapId, .area_id = areaID});
}

void IDataRepository::initAreaLevel() { tables_->areaLevelOld.clear(); }

void IDataRepository::updateAreaLevel(int32_t mapId, int32_t areaId, int32_t lv) {
    tables_->areaLevelOld.emplace(std::pair(mapId, areaId), lv);
}

int32_t IDataRepository::GetAreaLevel(int32_t mapId, int32_t areaId) const {
    const auto level = tables_->areaLevelOld.find({mapId, areaId});
    return level == tables_->areaLevelOld.end() ? -1 : level->second;
}

int32_t IDataRepository::UpdateMapLocateData(std::vector<Http::Quest::Map> rows) {
    tables_->mapLocateDatas.clear();
    for (const auto& row : Share(std::move(rows))) tables_->mapLocateDatas.emplace(row->map_id, row);
    return static_cast<int32_t>(tables_->mapLocateDatas.size());
}

std::shared_ptr<const Http::Quest::Map> IDataRepository::GetMapData(int32_t mapId) const {
    auto map = Find(tables_->mapLocateDatas, mapId);
    return map ? map : std::make_shared<const Http::Quest::Map>(Http::Quest::Map{.map_id = mapId});
}

std::string IDataRepository::GetMapName(int32_t mapId) const { return GetMapData(mapId)->map_name; }

int32_t IDataRepository::UpdateWaveBase(std::vector<Http::Battle::WaveBase> rows) {
    const int32_t count = Load(tables_->waveDatas, std::move(rows), &Http::Battle::WaveBase::uniq_id);
    tables_->wavesByQuest.clear();
    for (const auto& [waveId, wave] : tables_->waveDatas) tables_->wavesByQuest[wave->master->quest_id].push_back(wave);
    return count;
}

std::shared_ptr<WaveData> IDataRepository::GetWaveDataByUniqueId(int64_t uniqueId) const {
    return Find(tables_->waveDatas, uniqueId);
}

Records<WaveData> IDataRepository::GetWaveDataByQuestId(int32_t questId) const {
    return ListOf(tables_->wavesByQuest, questId);
}

std::shared_ptr<Scenes::Common::EnemyData> IDataRepository::GetQuestBossEnemy(int32_t questId) const {
    for (const auto& wave : ListOf(tables_->wavesByQuest, questId)) {
        if (wave->master->boss_enemy_id > 0) return GetEnemyData(wave->master->boss_enemy_id);
    }
    return nullptr;
}

int32_t IDataRepository::UpdateMissionBase(std::vector<Http::Quest::MissionBase> rows) {
    Table<Scenes::Common::MissionData, int64_t> missions;
    const int32_t count = Load(missions, std::move(rows), &Http::Quest::MissionBase::mission_id);
    tables_->missionDatas.clear();
    for (const auto& [missionId, mission] : missions) {
        tables_->missionDatas[mission->master->quest_id].push_back(mission);
    }
    return count;
}

Records<Scenes::Common::MissionData> IDataRepository::GetMissionDataByQuestId(int32_t questId) const {
    return ListOf(tables_->missionDatas, questId);
}

int32_t IDataRepository::UpdateBgSetBase(std::vector<Http::Battle::BgSetBase> rows) {
    return Load(tables_->bgSetDatas, std::move(rows), &Http::Battle::BgSetBase::bg_set_id);
}

std::shared_ptr<Scenes::Common::BgSetData> IDataRepository::GetBgSetData(int32_t setId) const {
    return Find(tables_->bgSetDatas, setId);
}

std::shared_ptr<Scenes::Common::BgSetData> IDataRepository::GetBgSetData() const {
    const auto quest = selectedBattleData ? selectedBattleData->questData : nullptr;
    return quest ? GetBgSetData(quest->master->bg_set_id) : nullptr;
}

int32_t IDataRepository::UpdateBtlTutorialBase(std::vector<Http::Battle::BtlTutorialBase> rows) {
    return Load(tables_->btlTutorialBaseDatas, std::move(rows), &Http::Battle::BtlTutorialBase::wave_id);
}

std::shared_ptr<const Http::Battle::BtlTutorialBase> IDataRepository::GetBtlTutorialBase(int64_t waveId) const {
    return Find(tables_->btlTutorialBaseDatas, waveId);
}

int32_t IDataRepository::UpdateRecommendDeckBase(std::vector<Http::RecommendDeckBase> rows) {
    return Load(tables_->recommendDeckDatas, std::move(rows), &Http::RecommendDeckBase::quest_id);
}

std::shared_ptr<Scenes::Common::RecommendDeckData> IDataRepository::GetRecommendDeckData(int32_t questId) const {
    return Find(tables_->recommendDeckDatas, questId);
}

void IDataRepository::initQuestProgress() {
    if (!questProgress_) questProgress_ = std::make_shared<QuestProgress>();
    questProgress_->init();
}

std::shared_ptr<Scenes::Common::EventProgress> IDataRepository::getEventProgress() const {
    return questProgress_ ? questProgress_->eventProgress : nullptr;
}

void IDataRepository::updateQuestOpenList(const std::optional<Records<Area>>& areas,
                                          const std::shared_ptr<QuestInfo>& clearQuest) {
    if (questProgress_) questProgress_->updateQuestOpenList(areas ? &*areas : nullptr, clearQuest);
}

std::vector<int32_t> IDataRepository::GetOpenStageList() const {
    return questProgress_ ? questProgress_->quest_open_stage_list : std::vector<int32_t>();
}

void IDataRepository::ClearOpenStageList() {
    if (questProgress_) questProgress_->quest_open_stage_list.clear();
}

bool IDataRepository::isNewOpen(MapElement map, int32_t stageID) const {
    return questProgress_ && questProgress_->isNewOpen(map, stageID);
}

void IDataRepository::updateClearQuest(const std::shared_ptr<QuestInfo>& clearQuest) {
    if (!questProgress_ || !questProgress_->isNeedStageUpdate()) return;
    questProgress_->updateStageID(static_cast<MapElement>(QuestProgress::prefsMapID()),
                                  QuestProgress::getPrefsStageID());
    Engine::Settings::Flush();
    if (!clearQuest || clearQuest->quest_id == 0) return;
    if (clearQuest->quest_id == QuestProgress::TreeOpeningQuestId && clearQuest->is_first_clear) {
        questProgress_->isOpenTree = true;
    }
    questProgress_->ClearQuest = clearQuest;
}

void IDataRepository::DefaultPrefsStageLevel(bool isFullOpen) { QuestProgress::SetPrefsCloudOpen(isFullOpen); }

int32_t IDataRepository::GetStageIdByEventType(int32_t eventType) {
    const auto place = std::ranges::find(eventPlaces, eventType, &EventPlace::eventType);
    return place == std::end(eventPlaces) ? 0 : place->stageId;
}

int32_t IDataRepository::GetMapIdByEventType(int32_t eventType) {
    const bool isOnEventMap = std::ranges::find(eventTypesOnEventMap, eventType) != std::end(eventTypesOnEventMap);
    return static_cast<int32_t>(isOnEventMap ? MapElement::Event : MapElement::Tree);
}

}  // namespace Ivra::Util
