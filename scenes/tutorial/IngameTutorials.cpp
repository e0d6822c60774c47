// Lessons on single features, each for the player's first time with it.

#include <algorithm>
#include <iterator>

#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "battle/flow/TutorialDialogArgument.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/SceneReserver.h"
#include "framework/core/scene/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/hub/WorldMap.h"
#include "scenes/lottery/Argument.h"
#include "scenes/tutorial/PleaseTap.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Tutorial {

using Util::Context;
using Def = IngameTutorialDef;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

// The first quest that asks for a thought-out party, and two after which a new part of the world opens.
constexpr int32_t kFirstOfWater = 110200101, kWhereTheWayParts = 110100401, kBeforeTheStoryMap = 110100501;

// The maps of the elements, and which of them comes after each: the one whose element is weak against it.
constexpr std::pair<int32_t, int32_t> kNextMaps[] = {{1101, 1103}, {1102, 1101}, {1103, 1102}};

bool IsPending(int32_t id) {
    const auto& user = Context::data().user;
    return user && user->tutorial &&
           std::ranges::find(user->tutorial->in_game_list, id) != user->tutorial->in_game_list.end();
}

// With `isComplete`, the dialog itself reports the lesson as seen.
std::shared_ptr<Dialog::Argument> Lesson(int32_t id, int32_t step, bool isComplete, TutorialManager::Callback closed) {
    auto lesson = std::make_shared<Dialog::Argument>();
    lesson->tutorial_id = id;
    lesson->step_id = step;
    lesson->isIngameTutorial = true;
    lesson->isComplete = isComplete;
    if (closed) lesson->closed = [closed = std::move(closed)](int32_t) { closed(); };
    return lesson;
}

void Open(const std::shared_ptr<Dialog::Argument>& lesson, const char* scene = "Tutorial.Dialog") {
    SceneManager::AddScene(scene, lesson);
}

// A dialog, after which the lesson is over.
void IngameTutorial(int32_t id, const TutorialManager::Callback& callback) { Open(Lesson(id, 0, true, callback)); }

// The stage at which the player goes on in one of the elements' maps; -1 where he can't.
int32_t GetStageProgressByMapElement(int32_t mapElement) {
    for (const auto& quest : Context::data().GetProgressQuestDataList()) {
        if (quest->master->map_id == mapElement && quest->master->difficulty <= 1) return quest->master->stage_id;
    }
    return -1;
}

// Takes the player to where the world goes on.
void GoToNextMap(int32_t clearedMap) {
    std::vector<int32_t> maps;
    for (const auto& [map, next] : kNextMaps) {
        if (map == clearedMap) maps.insert(maps.begin(), next);
        maps.push_back(map);
    }
    const auto next = std::ranges::find_if(maps, [](int32_t map) { return GetStageProgressByMapElement(map) != -1; });
    if (next == maps.end()) return;
    Common::QuestSelect select;
    select.mapID = static_cast<MapElement>(*next);
    select.stageID = GetStageProgressByMapElement(*next);
    select.SetStageData(Context::data().GetStageData(*next, select.stageID));
    Connection::WorldMap& map = Connection::WorldMap::Current();
    map.PlacePlayer(select);
    if (const auto button = map.ButtonPosition(select.stageID)) {
        map.ShowPlace({button->x, button->y, map.DefaultPosition().z}, 0.1f);
    }
}

}  // namespace

bool TutorialManager::CheckInGameTutorial(int32_t id) { return IsTutorialMainComplete() && IsPending(id); }

int32_t TutorialManager::TutorialCheck(int32_t questId) {
    constexpr int32_t id = Def::INGAME_TUTORIAL_DARK_1_1_START;
    return questId == kFirstOfWater && IsPending(id) ? id : Def::INGAME_TUTORIAL_NONE;
}

bool TutorialManager::CheckStartTutorial(int32_t tutorial_id, const Callback& callback, const Callback& onStart) {
    if (!CheckInGameTutorial(tutorial_id)) return false;
    TutorialManager& manager = GetInstance();
    switch (tutorial_id) {
        case Def::INGAME_TUTORIAL_DECK_SELECT:
        case Def::INGAME_TUTORIAL_LEVEL_UP:
        case Def::INGAME_TUTORIAL_LUCK:
        case Def::INGAME_TUTORIAL_HOMEWORK:
        case Def::INGAME_TUTORIAL_MULTI_PLAY:
        case Def::INGAME_TUTORIAL_EVENT_INIT:
        case Def::INGAME_TUTORIAL_EVOLVE_NAVI:
        case Def::INGAME_TUTORIAL_ANY_1_1_CLEAR:
        case Def::INGAME_TUTORIAL_MULTI_HOST_WAIT:
        case Def::INGAME_TUTORIAL_LIMITBONUS:
        case Def::INGAME_TUTORIAL_RESULT_AMULET:
        case Def::INGAME_TUTORIAL_GUILD:
        case Def::INGAME_TUTORIAL_LEGEND_UNISON:
        case Def::INGAME_TUTORIAL_BATTLE_PASS_DETAIL:
        case Def::INGAME_TUTORIAL_METAMORPHOSIS:
        case Def::INGAME_TUTORIAL_EQUIP:
        case Def::INGAME_TUTORIAL_FIELD_SKILL:
            IngameTutorial(tutorial_id, callback);
            return true;
        case Def::INGAME_TUTORIAL_MULTI_NAME_INPUT:
            return manager.IngameTutorialMultiNameInput();
        case Def::INGAME_TUTORIAL_IVRA_GACHA:
            return manager.TutorialGachaSub();
        case Def::INGAME_TUTORIAL_MULTI_MAKE_ROOM:
            PleaseTap::LeaveOnly("btnCreate");
            manager.RequestTutorialList(tutorial_id, callback);
            return true;
        case Def::INGAME_TUTORIAL_FIRST:
            return manager.TutorialAreaClear(callback);
        case Def::INGAME_TUTORIAL_PANEL_MISSION:
            return manager.IngameTutorialPanelMission(callback);
        case Def::INGAME_TUTORIAL_DARK_1_6:
        case Def::INGAME_TUTORIAL_STORY_MAP_OPEN:
            return manager.TutorialNewMapClear(tutorial_id, callback);
        case Def::INGAME_TUTORIAL_BATTLE_PASS_PAID:
            Open(Lesson(tutorial_id, 0, true, callback), "Home.BattlePass.PaidLaneDialog");
            return true;
        default:
            return true;  // the screen that asks shows it
    }
}

bool TutorialManager::CheckStartIngameTutorial(int32_t tutorial_id, int32_t step_id, const Callback& callback,
                                               const Callback& onStart) {
    if (!CheckInGameTutorial(tutorial_id)) return false;
    TutorialManager& manager = GetInstance();
    switch (tutorial_id) {
        case Def::INGAME_TUTORIAL_MULTI_GUEST_WAIT:
            if (step_id == Step0 || step_id == Step1) Open(Lesson(tutorial_id, step_id, step_id == Step1, callback));
            return true;
        case Def::INGAME_TUTORIAL_FIRE_1_15_CLEAR:
        case Def::INGAME_TUTORIAL_WATER_1_15_CLEAR:
        case Def::INGAME_TUTORIAL_WOOD_1_15_CLEAR:
        case Def::INGAME_TUTORIAL_LIGHT_1_15_CLEAR:
        case Def::INGAME_TUTORIAL_DARK_1_15_CLEAR:
            return manager.TutorialMapClear(tutorial_id, step_id);
        case Def::INGAME_TUTORIAL_DARK_1_1_START:
            return manager.TutorialRecommenedDeckStep(step_id);
        default:
            return true;
    }
}

// The player's name, before others see it.
bool TutorialManager::IngameTutorialMultiNameInput() {
    SceneManager::AddScene("Map.Profile");
    RequestTutorialList(Def::INGAME_TUTORIAL_MULTI_NAME_INPUT);
    return true;
}

bool TutorialManager::TutorialGachaSub() {
    const auto lesson = Lesson(Def::INGAME_TUTORIAL_IVRA_GACHA, 1, true, {});
    lesson->nextScene = "GachaList";
    lesson->nextSceneArg = std::make_shared<GachaList::Argument>(TutorialDef::TUTORIAL_GACHA_SUB_ID, true);
    Open(lesson);
    return true;
}

// The home screen is explained; elsewhere the first visit is only noted.
bool TutorialManager::TutorialAreaClear(const Callback& callback) {
    constexpr int32_t id = Def::INGAME_TUTORIAL_FIRST;
    if (Context::data().SaveMapStatus == Util::IDataRepository::MAP_STATUS::TOP) {
        IngameTutorial(id, callback);
    } else {
        if (callback) callback();
        RequestTutorialList(id);
    }
    return true;
}

bool TutorialManager::IngameTutorialPanelMission(const Callback& callback) {
    const auto& notices = Context::data().panelMissionNotices();
    const bool hasReward = std::ranges::any_of(
        notices, [](const auto& notice) { return notice && notice->notice_num > 0 && notice->reward_num > 0; });
    if (hasReward) IngameTutorial(Def::INGAME_TUTORIAL_PANEL_MISSION, callback);
    return hasReward;
}

bool TutorialManager::TutorialNewMapClear(int32_t id, const Callback& callback) {
    const int32_t last = id == Def::INGAME_TUTORIAL_STORY_MAP_OPEN ? kBeforeTheStoryMap : kWhereTheWayParts;
    const auto& progress = Context::data().GetQuestProgress();
    if (!progress || !progress->ClearQuest || progress->ClearQuest->quest_id != last) return false;
    IngameTutorial(id, callback);
    return true;
}

// After a map's last stage: the present for it, then the way on.
bool TutorialManager::TutorialMapClear(int32_t id, int32_t step_id) {
    const Util::IDataRepository& store = Context::data();
    const auto& progress = store.GetQuestProgress();
    const int32_t map = static_cast<int32_t>(MapElement::NewFire) + id - Def::INGAME_TUTORIAL_FIRE_1_15_CLEAR;
    const auto last = progress ? progress->ClearQuest : nullptr;
    const auto quest = last ? store.GetQuestData(last->quest_id) : nullptr;
    if (!quest || quest->master->map_id != map) return false;
    if (quest->master->difficulty != 1 || !last->is_first_clear) return true;
    const auto& stages = store.GetStageDataListByMapId(map);
    const auto stage = stages.empty() ? nullptr : std::prev(stages.end())->second;
    if (!stage || !stage->individual || !stage->individual->is_open ||
        stage->individual->stage_id != quest->master->stage_id)
        return true;
    if (step_id == Step0) {
        SceneManager::AddScene("Map.PresentBoxDialog", std::make_shared<Common::Dialog::Argument>());
    } else if (step_id == Step1) {
        Open(Lesson(id, 1, true, {}));
        last->quest_id = 0;
        GoToNextMap(map);
    }
    return true;
}

// How to have a deck made up: the lesson lies over the sortie and the dialog that it opens.
bool TutorialManager::TutorialRecommenedDeckStep(int32_t stepId) {
    constexpr int32_t id = Def::INGAME_TUTORIAL_DARK_1_1_START;
    const auto last = saveIngameStepDict.find(id);
    if (stepId != (last == saveIngameStepDict.end() ? 0 : last->second + 1)) return false;
    saveIngameStepDict[id] = stepId;
    if (stepId == Step0) Open(Lesson(id, 0, false, {}));
    if (stepId == Step1) PleaseTap::LeaveOnly("btnRecommendDeck");
    if (stepId == Step2) PleaseTap::LeaveOnly("btnAutoEdit");
    if (stepId == Step3) PleaseTap::Release();
    if (stepId == Step4) RequestTutorialList(id);
    return true;
}

}  // namespace Ivra::Scenes::Tutorial
