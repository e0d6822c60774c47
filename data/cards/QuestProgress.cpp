/*
 * Keeps track of how far the player has come on the maps and which stages a cleared quest has just
 * opened, and carries this over to the next start. A cleared quest enters through
 * updateQuestOpenList, which hands it to OpenStagesOf and then saves. Progress per map and event
 * lives in apr, which init loads and updateAreaProgress writes back as a whole. The place on
 * ordinary maps is kept directly in the settings, that on adventure maps in apr.
 */
#include "data/cards/QuestProgress.h"

#include <algorithm>

#include "api/quest/Quest.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/StoredPrefs.h"
#include "engine/base/Settings.h"

namespace Ivra::Scenes::Common {

using Engine::Settings;
using Util::StoredPrefsUtils;

namespace {

constexpr const char* AreaProgressKey = "AreaProgress";
constexpr const char* SquareStatusKey = "SquareStatusProgress";
constexpr const char* MapKey = "StageMapID";
constexpr const char* StageKey = "StageStageID";
constexpr const char* AdvEnterStageKey = "StageAdvEnterStageID";
constexpr const char* CloudOpenKey = "isCloudOpen";
constexpr const char* IsEventKey = "StageIsEvent";
constexpr const char* EventKey = "StageEventID";
constexpr const char* EventMapKey = "StageEventMapID";

constexpr int32_t WholeMap = 999999999;   // further than any stage
constexpr int32_t KeepsMapEventType = 1;  // quests of such events leave the player's place alone

// The store keeps the ownership, and the result can be null, so callers that may run without
// progress check it.
QuestProgress* Stored() { return StoreOr(nullptr).GetQuestProgress().get(); }

// Relies on the order of the enum: AdvFire to AdvDark are 3001 to 3005. Adventure (3000) and the
// ancient maps from 3101 on fall outside.
bool IsAdventureMap(MapElement map) { return map >= MapElement::AdvFire && map <= MapElement::AdvDark; }

// The area must exist in the store, since its data is read unchecked.
void SavePreviousLevel(int32_t mapId, int32_t areaId) {
    Util::IDataRepository& store = StoreOr(nullptr);
    store.updateAreaLevel(mapId, areaId, store.GetAreaData(mapId, areaId)->level);
}

}  // namespace

// An entry is known by map and event together. The pointer goes into pList, so adding an entry can
// invalidate it.
AreaProgressParam* AreaProgress::Find(int32_t mapId, int32_t eventId) {
    const auto found =
        std::ranges::find_if(pList, [&](const auto& entry) { return entry.mapID == mapId && entry.ID == eventId; });
    return found == pList.end() ? nullptr : &*found;
}

void AreaProgress::addProgress(int32_t mapId, int32_t eventId, int32_t stage, int32_t challenge) {
    AreaProgressParam* known = Find(mapId, eventId);
    if (!known) {
        // The position is unknown as yet, hence -1.
        pList.push_back({mapId, eventId, stage, challenge, -1});
        return;
    }
    // The challenge follows the latest call, while the furthest stage never goes back: stage 5 and
    // then stage 3 leaves stageID 5 and challenge 3.
    known->challenge = challenge;
    known->stageID = std::max(known->stageID, stage);
}

// Moving within a known entry leaves its furthest stage and challenge alone; a new entry starts
// with all three at the position.
void AreaProgress::addProgressPosition(int32_t mapId, int32_t eventId, int32_t position) {
    if (AreaProgressParam* known = Find(mapId, eventId)) {
        known->position = position;
    } else {
        pList.push_back({mapId, eventId, position, position, position});
    }
}

AreaProgressParam AreaProgress::getProgress(int32_t mapId, int32_t eventId) const {
    // The cast is needed because Find is not const; the entry is only read, and the caller gets a
    // copy.
    const AreaProgressParam* known = const_cast<AreaProgress*>(this)->Find(mapId, eventId);
    return known ? *known : AreaProgressParam();
}

// Replaces the whole list rather than adding to it.
void SquareStatusProgress::add(const std::map<int32_t, QuestSquareStat>& stats) {
    pList.clear();
    for (const auto& [stageId, stat] : stats) pList.push_back({stageId, stat});
}

std::map<int32_t, QuestSquareStat> SquareStatusProgress::get() const {
    std::map<int32_t, QuestSquareStat> stats;
    for (const auto& square : pList) stats.emplace(square.stageID, square.stat);
    return stats;
}

bool EventProgress::isEventRecord() const { return Settings::GetInt(IsEventKey) == 1; }

void EventProgress::SetIsEventRecord(bool isEvent) { Settings::SetInt(IsEventKey, isEvent); }

int32_t EventProgress::eventID() const { return Settings::GetInt(EventKey); }

void EventProgress::SetEventID(int32_t eventId) { Settings::SetInt(EventKey, eventId); }

void QuestProgress::init() { apr = StoredPrefsUtils::GetObject<AreaProgress>(AreaProgressKey); }

// A negative stage means no known place; the given map is then ignored too, and the default stage
// on Tree is taken.
void QuestProgress::updateStageID(MapElement map, int32_t stageId) {
    mapID = stageId < 0 ? MapElement::Tree : map;
    stageID = stageId < 0 ? defaultStageID : stageId;
}

// A null areas leaves the open areas as they are, whereas an empty list replaces them. The member
// ClearQuest and the parameter clearQuest are separate: the first serves the area levels, the
// second the opening of stages.
void QuestProgress::updateQuestOpenList(const std::vector<std::shared_ptr<Http::Quest::Area>>* areas,
                                        const std::shared_ptr<Http::Quest::QuestInfo>& clearQuest) {
    // A guest in a multiplayer room must not have their own progress changed.
    if (isMultiGuest_) return;
    Util::IDataRepository& store = StoreOr(nullptr);
    if (areas) {
        area_open_list = *areas;
        store.initAreaLevel();
        for (const auto& area : *areas) SavePreviousLevel(area->map_id, area->area_id);
        if (areas->empty()) {
            // Nothing opened; the area of the last cleared quest is the one that the map shows.
            const auto quest = ClearQuest ? store.GetQuestData(ClearQuest->quest_id) : nullptr;
            const auto stage = quest ? store.GetStageData(quest->master->map_id, quest->master->stage_id) : nullptr;
            if (stage) SavePreviousLevel(quest->master->map_id, stage->master->area_id);
        }
    }
    // Repeated clears open nothing, so they stop here, after the area levels have been dealt with.
    if (!clearQuest || !clearQuest->is_first_clear || clearQuest->quest_id == 0) return;

    if (clearQuest->quest_id == TreeOpeningQuestId) {
        // WholeMap exceeds any stage id and addProgress keeps the larger stage, so this entry's
        // furthest stage cannot drop again.
        apr.addProgress(static_cast<int32_t>(MapElement::Tree), -1, WholeMap, WholeMap);
    }
    OpenStagesOf(clearQuest->quest_id);
    // addProgress changes apr in memory alone; without this, newly opened stages would be lost at
    // the next start.
    updateAreaProgress();
}

void QuestProgress::OpenStagesOf(int32_t questId) {
    Util::IDataRepository& store = StoreOr(nullptr);
    const auto quest = Expect(store.GetQuestData(questId), "quests", questId);
    quest_open_stage_list = quest ? quest->master->next_move_stages : std::vector<int32_t>();
    // An unknown quest ends here as well, so quest is not null below. The stages opened earlier
    // stay in stage_open_list.
    if (quest_open_stage_list.empty()) return;
    const Http::Quest::QuestBase& master = *quest->master;
    const auto event = store.GetEventData(master.event_id);
    // Quests without an event count as moving the player. For the excepted event type the opened
    // stages are still listed below, but neither place nor progress changes.
    const bool movesOnMap = !event || event->master->event_type != KeepsMapEventType;
    if (movesOnMap) updatePlayerPrefsID(static_cast<MapElement>(master.map_id), master.stage_id);

    stage_open_list.clear();
    for (const int32_t stageId : quest_open_stage_list) {
        auto select = std::make_shared<QuestSelect>();
        select->stageID = stageId;
        select->questId = 0;
        select->mapID = static_cast<MapElement>(master.map_id);
        // Id 0 has no stage row to look up and stays on the quest's own map. Other stages take the
        // map of their row, which can differ from the quest's.
        if (stageId != 0) {
            const auto stage = Expect(store.GetStageBaseByStageId(stageId), "stages", stageId);
            if (!stage) continue;
            select->mapID = static_cast<MapElement>(stage->map_id);
        }
        select->eventID = store.AdventureDataRepository().GetEventID(stageId);
        stage_open_list.push_back(select);
        if (movesOnMap) apr.addProgress(static_cast<int32_t>(select->mapID), select->eventID, stageId, stageId);
    }
}

bool QuestProgress::isNewOpen(MapElement map, int32_t stageId) const {
    return map != MapElement::Event && std::ranges::any_of(stage_open_list, [&](const auto& select) {
               return select->mapID == map && select->stageID == stageId;
           });
}

// On adventure maps the place is filed under the current event, so each event keeps its own. The
// settings for the ordinary map stay untouched and still hold the place there.
void QuestProgress::updatePlayerPrefsID(MapElement map, int32_t stageId) {
    if (IsAdventureMap(map)) {
        apr.addProgressPosition(static_cast<int32_t>(map), eventProgress->eventID(), stageId);
        updateAreaProgress();
        return;
    }
    Settings::SetInt(MapKey, static_cast<int32_t>(map));
    Settings::SetInt(StageKey, stageId);
}

void QuestProgress::updateAreaProgress() { StoredPrefsUtils::SetObject(AreaProgressKey, apr); }

AreaProgressParam QuestProgress::getAreaProgress(MapElement map, int32_t eventId) const {
    return apr.getProgress(static_cast<int32_t>(map), eventId);
}

QuestSquareStat QuestProgress::getSquareState(int32_t stageId) const {
    const auto stat = openStge.find(stageId);
    return stat == openStge.end() ? QuestSquareStat::INVALID : stat->second;
}

void QuestProgress::recordSquareStatus() const {
    SquareStatusProgress squares;
    squares.add(openStge);
    StoredPrefsUtils::SetObject(SquareStatusKey, squares);
}

void QuestProgress::recoverSquareStatus() {
    // States already in memory win over the recorded ones.
    if (openStge.empty()) openStge = StoredPrefsUtils::GetObject<SquareStatusProgress>(SquareStatusKey).get();
}

void QuestProgress::ResumeMapPrefs() {
    // Without recorded squares there is no map to resume, and the adventure flag stays as it is.
    if (!Settings::Has(SquareStatusKey)) return;
    eventProgress->setAdventureMap(eventProgress->isEventRecord());
    recoverSquareStatus();
}

// Asks about the other element maps, not the given one: for Fire, the last stages of Water, Wood,
// Light and Dark must each have clear level 3 or more. A map outside these five has all five
// checked. During events, or while getLastMapStageID is not set, the answer is false.
bool QuestProgress::isAllClear(MapElement map) const {
    constexpr int32_t FullClear = 3;
    if (eventProgress->isEvent() || !getLastMapStageID) return false;
    for (const MapElement other :
         {MapElement::Fire, MapElement::Water, MapElement::Wood, MapElement::Light, MapElement::Dark}) {
        if (other != map && StoreOr(nullptr).getClearLevel(getLastMapStageID(other)) < FullClear) return false;
    }
    return true;
}

int32_t QuestProgress::AdvEnterStageID() { return Settings::GetInt(AdvEnterStageKey, -1); }

void QuestProgress::SetAdvEnterStageID(int32_t stageId) { Settings::SetInt(AdvEnterStageKey, stageId); }

int32_t QuestProgress::prefsMapID() { return Settings::GetInt(MapKey, -1); }

int32_t QuestProgress::prefsStageID() { return Settings::GetInt(StageKey, -1); }

// The counterpart of updatePlayerPrefsID: during an event the place comes from apr, under the
// recorded event map and event id, otherwise from the settings.
int32_t QuestProgress::getPrefsStageID() {
    const QuestProgress* progress = Stored();
    if (!progress || !progress->eventProgress->isEvent()) return prefsStageID();
    return progress->apr.getProgress(Settings::GetInt(EventMapKey), progress->eventProgress->eventID()).position;
}

bool QuestProgress::prefsCloudOpen() { return Settings::GetInt(CloudOpenKey) == 1; }

void QuestProgress::SetPrefsCloudOpen(bool isOpen) { Settings::SetInt(CloudOpenKey, isOpen); }

int32_t QuestProgress::getChallengeStageID(MapElement map, int32_t eventId) {
    const QuestProgress* progress = Stored();
    return progress ? progress->getAreaProgress(map, eventId).challenge : -1;
}

void QuestProgress::deleteProgress() {
    Settings::SetInt(MapKey, -1);
    Settings::SetInt(StageKey, -1);
    SetPrefsCloudOpen(false);
    Util::IDataRepository& store = StoreOr(nullptr);
    store.initQuestProgress();
    store.GachaRepository().InitGachaData({});
    // Fetched after initQuestProgress, so that the resets below reach the object that the store
    // holds from then on. It must exist, as it is used unchecked.
    QuestProgress* progress = Stored();
    progress->initSquareState();
    progress->mapID = MapElement::None;
    progress->stageID = -1;
    Settings::Flush();
}

}  // namespace Ivra::Scenes::Common
