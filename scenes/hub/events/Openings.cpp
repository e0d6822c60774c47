/*
 * Plays on the world map what the last quest has changed. EventStageOpen works in two phases: Init
 * collects the grown areas and puts clouds over new islands, and Run later shows the areas, then
 * the islands, and lifts what is still covered. The other events play one scene each from flags in
 * MapRecorder or QuestProgress. Every step hands a callback to the map and waits for it, so the
 * animations follow one another. Several flags are shared with the road event, which makes the
 * moment of setting and clearing them matter.
 */
#include "scenes/hub/events/Openings.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "scenes/hub/WorldMap.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection {

using Util::Context;
using Util::IDataRepository;

namespace {

constexpr int32_t kTreeMap = static_cast<int32_t>(MapElement::Tree);
constexpr int32_t kFirstAdventureMap = static_cast<int32_t>(MapElement::AdvFire);  // these don't grow
// Compared with an area's clear value in ShowAreas: at 2 the completion of the whole map is played
// as well.
constexpr int32_t kIsComplete = 2;

}  // namespace

void EventStageOpen::Init() {
    IDataRepository& store = Context::data();
    const auto& progress = store.GetQuestProgress();
    using MAP_STATUS = IDataRepository::MAP_STATUS;
    const bool isOnMap = store.SaveMapStatus == MAP_STATUS::NORMAL || store.SaveMapStatus == MAP_STATUS::ADVENTURE;
    // Without progress, during an event quest or in another map state nothing is collected, and
    // Run only refreshes the area levels.
    isNeeded_ = progress && !progress->eventProgress->isEvent() && isOnMap;
    if (isNeeded_) CheckOpenArea(*progress);
}

// Fills the queue that ShowAreas empties and the list of clouds that LiftClouds removes. Both
// depend on the quest just cleared, so without its data only the areas reported by the progress
// are queued.
void EventStageOpen::CheckOpenArea(Common::QuestProgress& progress) {
    evolve_area_queue.clear();
    // Taking the list out of the progress keeps the same areas from being shown again on the next
    // arrival. Adventure maps are dropped here.
    for (const auto& area : std::exchange(progress.area_open_list, {})) {
        if (area->map_id < kFirstAdventureMap) evolve_area_queue.push_back(area);
    }
    const IDataRepository& store = Context::data();
    const auto cleared = progress.ClearQuest ? store.GetQuestData(progress.ClearQuest->quest_id) : nullptr;
    if (!cleared) return;
    // The substitute is only for a quest that brought no area of its own, otherwise the map would
    // play two openings.
    if (evolve_area_queue.empty()) {
        if (const Area last = LastQuestArea(progress)) evolve_area_queue.push_back(last);
    }
    // The islands to come lie under clouds until these lift.
    for (const int32_t id : store.GetOpenStageList()) {
        const auto stage = store.GetStageBaseByStageId(id);
        if (stage && stage->map_id != cleared->master->map_id) {
            WorldMap::Current().SetActiveCloud(stage->map_id, stage->area_id, true);
            covered_.emplace_back(stage->map_id, stage->area_id);
        }
    }
}

// The world's last quest raises no area by itself.
EventStageOpen::Area EventStageOpen::LastQuestArea(const Common::QuestProgress& progress) const {
    // The caller has already made sure that ClearQuest is set and that its quest data exists, so
    // neither is checked here.
    const auto& quest = *progress.ClearQuest;
    // Only the first clear counts, and not one as a guest in multiplayer.
    if (!quest.is_first_clear || progress.GetMultiGuest() || quest.quest_id != LAST_NOMAL_QUEST_ID) return nullptr;
    const IDataRepository& store = Context::data();
    const auto master = store.GetQuestData(quest.quest_id)->master;
    const auto stage = store.GetStageData(master->map_id, master->stage_id);
    const auto& stages = store.GetStageDataListByMapId(master->map_id);
    // The stages are keyed by id, so the last entry is the map's final stage. The emptiness check
    // must come first, as std::prev needs an element.
    const bool isLast = !stages.empty() && std::prev(stages.end())->first == master->stage_id;
    if (!isLast || master->event_id != 0 || !stage || !stage->individual) return nullptr;
    return std::make_shared<Http::Quest::Area>(master->map_id, stage->individual->area_id, master->difficulty,
                                               master->difficulty, master->difficulty);
}

Engine::Routine EventStageOpen::Run() {
    IDataRepository& store = Context::data();
    if (isNeeded_) {
        co_await ShowAreas();
        // Once the tree has opened, the islands are left out and their clouds go without an
        // animation. The list of open stages then stays uncleared.
        if (!hasOpenedTree_) co_await ShowIslands();
        LiftClouds();  // also when there was nothing to show
    }
    // Runs for every outcome, and after the show.
    store.initAreaLevel();
}

// Plays one queued area after another: move the camera, play the growth, then, for a finished map,
// its completion and perhaps the tree's opening. Areas behind the one that opens the tree stay in
// the queue unshown.
Engine::Routine EventStageOpen::ShowAreas() {
    Common::QuestProgress& progress = *Context::data().GetQuestProgress();
    WorldMap& map = WorldMap::Current();
    while (!evolve_area_queue.empty() && !hasOpenedTree_) {
        const Area area = evolve_area_queue.front();
        evolve_area_queue.pop_front();
        const bool isTree = area->map_id == kTreeMap;
        if (isTree) progress.isStartFlower = false;
        Reply step;
        // A negative area id stands for no particular area here: -1 becomes 0.
        map.SetTargetArea(area->map_id, std::max(area->area_id, 0), step.Callback());
        co_await step.Wait();
        map.PlayAreaOpening(*area, step.Callback());
        co_await step.Wait();
        // A tree area with clear 2 and level 1 stops here, while one with clear 2 and level 2 goes
        // on to the completion and the opening.
        if (area->clear != kIsComplete || (isTree && area->level == 1)) continue;

        if (isTree) progress.isOpenTree = true;
        map.PlayMapComplete(static_cast<MapElement>(area->map_id), area->difficulty, step.Callback());
        co_await step.Wait();
        // For maps other than the tree the flag can only be true if it was set before this show.
        if (!progress.isOpenTree) continue;
        map.ResetTarget();
        map.PlayTreeOpening(step.Callback());
        co_await step.Wait();
        progress.isOpenTree = false;  // it opens only once
        hasOpenedTree_ = true;
    }
}

// Moves to one new island and lets the clouds of all of them lift there together. It needs the
// clouds that CheckOpenArea has set.
Engine::Routine EventStageOpen::ShowIslands() {
    constexpr int32_t kNewContinent = 1105001, kNewContinentTips = 4;
    IDataRepository& store = Context::data();
    // Leaving before the list is cleared keeps the stages for EventRoadPaint, which reads the same
    // list.
    if (!Tutorial::TutorialManager::IsTutorialMainComplete()) co_return;
    // A copy, because the ids are still needed below after the store's list has been cleared.
    const std::vector<int32_t> opened = store.GetOpenStageList();
    store.ClearOpenStageList();

    const auto& last = store.GetQuestProgress()->ClearQuest;
    const auto cleared = last ? store.GetQuestData(last->quest_id) : nullptr;
    if (!cleared || opened.empty()) co_return;
    // Those of the quest's own map have no clouds before them.
    std::shared_ptr<const Http::Quest::StageBase> elsewhere;
    for (const int32_t id : opened) {
        const auto stage = store.GetStageBaseByStageId(id);
        // The first match wins: with two new islands the camera goes to the one listed first.
        if (!elsewhere && stage && stage->map_id != cleared->master->map_id) elsewhere = stage;
    }
    if (!elsewhere) co_return;

    Reply step;
    WorldMap& map = WorldMap::Current();
    map.SetTarget(elsewhere->map_id, step.Callback());
    co_await step.Wait();
    // The clouds vanish from within the animation. The later call in Run then finds nothing left
    // to lift.
    map.PlayCloudOpening([this] { LiftClouds(); }, step.Callback());
    co_await step.Wait();
    if (std::ranges::find(opened, kNewContinent) == opened.end()) co_return;
    map.PlayStageTips(kNewContinentTips, step.Callback());
    co_await step.Wait();
}

// Emptying the list while reading it makes a second call harmless.
void EventStageOpen::LiftClouds() {
    for (const auto& [map, area] : std::exchange(covered_, {})) WorldMap::Current().SetActiveCloud(map, area, false);
}

Engine::Routine EventStoryMapAreaClear::Run() {
    Util::MapRecorder& recorder = Context::data().MapRecorder();
    Reply hasClosed;
    WorldMap::Current().PlayStoryAreaClear(recorder.LastAreaName, hasClosed.Callback());
    co_await hasClosed.Wait();
    // Cleared only after the scene has closed, so an interrupted one leaves its entry in place.
    recorder.CompleteStoryAreaInfo = nullptr;
}

Engine::Routine EventStoryMapAreaOpen::Run() {
    constexpr int32_t kWithoutIslands = 2;
    Util::MapRecorder& recorder = Context::data().MapRecorder();
    WorldMap& map = WorldMap::Current();
    // The entry is held here because both the camera move and the later cloud callback need its
    // ids.
    const auto released = recorder.ReleaseSotryAreaInfo;
    if (!released) co_return;
    Reply step;
    map.SetTargetArea(released->story_map_id, released->story_area_id, step.Callback());
    co_await step.Wait();
    // Without a selected map detail the clouds are played too. Only part 2 goes straight to the
    // buttons.
    if (!recorder.SelectedMapDetail || recorder.SelectedMapDetail->part_id != kWithoutIslands) {
        const auto lift = [&map, released] {
            map.SetActiveCloud(released->story_map_id, released->story_area_id, false);
        };
        map.PlayCloudOpening(lift, step.Callback());
        co_await step.Wait();
    }
    map.ReleaseProductionAreaButton();
    recorder.ReleaseSotryAreaInfo = nullptr;
}

void EventOpenInfo::OnCreate() {
    // EventRoadPaint reads this flag when it is destroyed and refreshes the buttons while it is
    // false.
    if (const auto& progress = Context::data().GetQuestProgress()) progress->isOpenFlower_MenuFlameIn = false;
}

Engine::Routine EventOpenInfo::Run() {
    WorldMap& map = WorldMap::Current();
    Reply hasClosed;
    map.PlayTreeInfo(hasClosed.Callback());
    co_await hasClosed.Wait();
    map.ResetTarget();
    co_await Pause();
}

// Restores the flag lowered in OnCreate. It sits here rather than at the end of Run, so it also
// happens if the routine is cut short.
void EventOpenInfo::OnDestroy() {
    const auto& progress = Context::data().GetQuestProgress();
    if (!progress) return;
    progress->isOpenFlower_MenuFlameIn = true;
    progress->isOpenTree = false;
}

}  // namespace Ivra::Scenes::Connection
