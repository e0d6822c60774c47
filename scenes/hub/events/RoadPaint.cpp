/*
 * Walks a new player through the stages that have just opened. Run takes the ids from the store,
 * reveals each stage in turn and finally resets the progress flags for the next battle. The list
 * it builds is kept as a member, because updateProgress records it after each stage and again on
 * destruction. So the progress is saved even if the player leaves in the middle of the show.
 */
#include "scenes/hub/events/RoadPaint.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "scenes/hub/WorldMap.h"

namespace Ivra::Scenes::Connection {

using Util::Context;
using Util::IDataRepository;

namespace {

constexpr float kGlide = 0.5f;  // seconds

// Takes only x and y from the target and keeps the default depth, so the zoom is the same at each
// stop. Callers wait kGlide seconds themselves.
void GlideTo(const WorldMap::Vector3& place) {
    WorldMap& map = WorldMap::Current();
    map.ShowPlace({place.x, place.y, map.DefaultPosition().z}, kGlide);
}

}  // namespace

// Negative ids and repeats are skipped: 5, -1, 5, 7 gives 5 and 7. The store's list is empty
// afterwards, so it can be read only once.
std::vector<std::shared_ptr<Common::QuestSelect>> EventRoadPaint::getOpenStage() {
    IDataRepository& store = Context::data();
    std::vector<std::shared_ptr<Common::QuestSelect>> stages;
    for (const int32_t id : store.GetOpenStageList()) {
        const bool isKnown = std::ranges::any_of(stages, [&](const auto& stage) { return stage->stageID == id; });
        if (id < 0 || isKnown) continue;
        const auto stage = stages.emplace_back(std::make_shared<Common::QuestSelect>());
        stage->stageID = id;
        if (const auto master = store.GetStageBaseByStageId(id)) stage->mapID = static_cast<MapElement>(master->map_id);
    }
    store.ClearOpenStageList();
    return stages;
}

Engine::Routine EventRoadPaint::Run() {
    Common::QuestProgress& progress = *Context::data().GetQuestProgress();
    if (progress.ClearQuest && progress.ClearQuest->quest_id != 0) co_await Engine::Seconds{1.5f};
    questOpenList = getOpenStage();
    for (const auto& stage : questOpenList) {
        // The first stage without a button ends the tour, as Reveal reads the position without a
        // check. The stages after it are still recorded by updateProgress.
        if (!WorldMap::Current().ButtonPosition(stage->stageID)) break;
        co_await Reveal(stage);
    }
    if (progress.isOpenTree) {
        GlideTo(WorldMap::Current().AreaPosition(static_cast<int32_t>(MapElement::Tree), 0));
        co_await Engine::Seconds{kGlide};
    }
    progress.clearStageOpenList();
    progress.SetMultiGuest(false);
}

// With a new road a stage takes 0.5 + 1 + 0.75 = 2.25 seconds before the walk, which adds 4 at
// most.
Engine::Routine EventRoadPaint::Reveal(std::shared_ptr<Common::QuestSelect> stage) {
    constexpr double kLongestWalk = 4;
    WorldMap& map = WorldMap::Current();
    stageID = stage->stageID;
    GlideTo(*map.ButtonPosition(stageID));
    co_await Engine::Seconds{kGlide};

    const int32_t last = Common::QuestProgress::getLastMapStageID(stage->mapID);
    // The order of the conditions matters: PaintRoad is called only while the map's last stage is
    // uncleared, and the second of waiting is spent only if it painted something.
    if (Context::data().getClearLevel(last) == 0 && map.PaintRoad(stageID)) co_await Engine::Seconds{1};
    map.OpenButton(stageID);
    co_await Engine::Seconds{0.75f};

    // Shared with the callback, which may still fire after the time limit, when this routine has
    // moved on.
    const auto hasArrived = std::make_shared<bool>(false);
    map.WalkTo(stageID, [hasArrived] { *hasArrived = true; });
    const double begin = Engine::Time::Now();
    while (!*hasArrived && Engine::Time::Now() - begin < kLongestWalk) co_await Engine::NextFrame{};
    updateProgress();
}

// Writes the whole list each time, including stages not yet revealed. Later entries of the same
// map come last.
void EventRoadPaint::updateProgress() const {
    const auto& progress = Context::data().GetQuestProgress();
    if (!progress || !WorldMap::Current().HasRoads()) return;
    for (const auto& stage : questOpenList) {
        progress->updateStageID(stage->mapID, stage->stageID);
        progress->updatePlayerPrefsID(stage->mapID, stage->stageID);
    }
}

void EventRoadPaint::OnDestroy() {
    updateProgress();
    WorldMap& map = WorldMap::Current();
    map.CloseOpenEffect(stageID);
    const auto& progress = Context::data().GetQuestProgress();
    if (progress && !progress->isOpenFlower_MenuFlameIn) map.PushButtonStatus();
}

}  // namespace Ivra::Scenes::Connection
