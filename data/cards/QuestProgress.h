#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/MapElement.h"
#include "data/cards/QuestData.h"
#include "engine/reflect/Record.h"

namespace Ivra::Http::Quest {
struct Area;
struct QuestInfo;
}  // namespace Ivra::Http::Quest

namespace Ivra::Scenes::Common {

// How a stage's button looks on the map. The map's view knows the type as QuestSquareStat.
enum class QuestSquareStat : int32_t {
    INVALID = -1,
    CLOSE,
    CLOSE_BOSS,
    OPEN,
    OPEN_BOSS,
    CLEAR,
    CLEAR_BOSS,
    KOTONOKI,
};

// How far the player has come on the map of one adventure.
struct AreaProgressParam {
    int32_t mapID = -1;
    int32_t ID = 0;          // the event, -1 for none
    int32_t stageID = -1;    // the furthest stage
    int32_t challenge = -1;  // the stage to try next
    int32_t position = -1;   // the stage on which the player stands
    RECORD(AreaProgressParam, mapID, ID, stageID, challenge, position)
};

// The same for all adventures; it is kept in the settings.
class AreaProgress {
public:
    std::vector<AreaProgressParam> pList;

    void addProgress(int32_t mapId, int32_t eventId, int32_t stage, int32_t challenge);
    void addProgressPosition(int32_t mapId, int32_t eventId, int32_t position);
    AreaProgressParam getProgress(int32_t mapId, int32_t eventId) const;
    int32_t getStageID(int32_t mapId, int32_t eventId) const { return getProgress(mapId, eventId).stageID; }

    RECORD(AreaProgress, pList)

private:
    AreaProgressParam* Find(int32_t mapId, int32_t eventId);
};

struct SquareStatusProgressParam {
    int32_t stageID = -1;
    QuestSquareStat stat = QuestSquareStat::INVALID;
    RECORD(SquareStatusProgressParam, stageID, stat)
};

// The looks of all stage buttons, as they are kept in the settings.
class SquareStatusProgress {
public:
    std::vector<SquareStatusProgressParam> pList;

    void add(const std::map<int32_t, QuestSquareStat>& stats);
    std::map<int32_t, QuestSquareStat> get() const;

    RECORD(SquareStatusProgress, pList)
};

// Whether the map shows an adventure instead of the world, and which.
class EventProgress {
public:
    bool isEvent() const { return isEvent_; }
    void setAdventureMap(bool isEvent) { isEvent_ = isEvent; }

    // These two lie in the settings.
    bool isEventRecord() const;  // isEvent as it was at the last battle's beginning
    void SetIsEventRecord(bool isEvent);
    int32_t eventID() const;
    void SetEventID(int32_t eventId);

private:
    bool isEvent_ = false;
};

// Where the player stands on the world map and what has opened there. The settings keep what the map needs to go on
// where the player left it.
class QuestProgress {
public:
    static constexpr int32_t defaultStageID = 1000001;
    static constexpr int32_t TreeOpeningQuestId = 100001301;  // the quest after which the whole first map is open

    // Reads the progress in adventures again.
    void init();

    MapElement mapID = MapElement::None;
    int32_t stageID = -1;
    MapElement getMapElement() const { return mapID; }
    int32_t getStageID() const { return stageID; }
    // A stage below 0 leads to the first stage of the world.
    void updateStageID(MapElement map, int32_t stageId);

    // A guest in a room of others plays their quests: the map stays as it is.
    bool GetMultiGuest() const { return isMultiGuest_; }
    void SetMultiGuest(bool isGuest) { isMultiGuest_ = isGuest; }
    bool isNeedStageUpdate() const { return !isMultiGuest_; }

    std::shared_ptr<Http::Quest::QuestInfo> ClearQuest;  // the last quest that was cleared
    bool isOpenTree = false;                             // the word tree has still to open before the player's eyes
    bool isStartFlower = false;                          // its flowers grow
    bool isOpenFlower_MenuFlameIn = true;                // the menu may come in: nothing about the tree is being shown
    std::vector<int32_t> quest_open_stage_list;          // the stages that the last first clear opened
    std::vector<std::shared_ptr<QuestSelect>> stage_open_list;  // the same, to be picked
    std::vector<std::shared_ptr<Http::Quest::Area>> area_open_list;
    // Takes over what a battle's result has opened. Without `areas` the areas stay as they are.
    void updateQuestOpenList(const std::vector<std::shared_ptr<Http::Quest::Area>>* areas,
                             const std::shared_ptr<Http::Quest::QuestInfo>& clearQuest);
    void clearStageOpenList() { stage_open_list.clear(); }
    bool isNewOpen(MapElement map, int32_t stageId) const;

    std::shared_ptr<EventProgress> eventProgress = std::make_shared<EventProgress>();
    AreaProgress apr;
    void updatePlayerPrefsID(MapElement map, int32_t stageId);
    void updateAreaProgress();
    AreaProgressParam getAreaProgress(MapElement map, int32_t eventId) const;
    int32_t getAreaProgressStage(MapElement map, int32_t eventId) const {
        return getAreaProgress(map, eventId).stageID;
    }

    std::map<int32_t, QuestSquareStat> openStge;  // by stage id
    void initSquareState() { openStge.clear(); }
    void setSquareState(int32_t stageId, QuestSquareStat stat) { openStge[stageId] = stat; }
    QuestSquareStat getSquareState(int32_t stageId) const;
    void recordSquareStatus() const;
    void recoverSquareStatus();
    // Brings the map's looks back for a battle or result that goes on after a restart.
    void ResumeMapPrefs();

    // Every element's map but this one is cleared to the third level. Only while the map is open.
    bool isAllClear(MapElement map) const;
    // The last stage of a map, -1 while it isn't loaded. The map's view sets it.
    static inline std::function<int32_t(MapElement map)> getLastMapStageID;

    std::shared_ptr<QuestSelect> questSelect;      // the stage to look at when the map opens
    std::shared_ptr<QuestSelect> openQuestSelect;  // the list of quests to open then
    const std::shared_ptr<QuestSelect>& getLookStage() const { return questSelect; }
    void setLookStage(std::shared_ptr<QuestSelect> select) { questSelect = std::move(select); }
    const std::shared_ptr<QuestSelect>& getOpenQuestSelect() const { return openQuestSelect; }
    void setOpenQuestSelect(std::shared_ptr<QuestSelect> select) { openQuestSelect = std::move(select); }

    // What lies in the settings; -1 where nothing does.
    static int32_t AdvEnterStageID();  // the stage from which the player went on an adventure
    static void SetAdvEnterStageID(int32_t stageId);
    static int32_t prefsMapID();
    static int32_t prefsStageID();
    static int32_t getPrefsStageID();  // on an adventure, the stage on which the player stands there
    static bool prefsCloudOpen();
    static void SetPrefsCloudOpen(bool isOpen);
    static int32_t getChallengeStageID(MapElement map, int32_t eventId);
    // Forgets the place on the map, for a new account or another one. Adventures keep their progress.
    static void deleteProgress();

private:
    void OpenStagesOf(int32_t questId);

    bool isMultiGuest_ = false;
};

}  // namespace Ivra::Scenes::Common
