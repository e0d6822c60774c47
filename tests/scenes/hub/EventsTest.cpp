#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/store/IDataRepository.h"
#include "scenes/hub/WorldMap.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/hub/events/Openings.h"
#include "scenes/hub/events/Rewards.h"
#include "scenes/hub/events/RoadPaint.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Connection {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum EventManager::Event_State;

std::vector<std::string> log;

// Tells its name when it is its turn, and then does what it was given to do.
class Told : public EventBase {
public:
    Told* Name(std::string name, std::function<void()> act = {}) {
        name_ = std::move(name);
        act_ = std::move(act);
        return this;
    }
    void Exec() override {
        log.push_back(name_);
        if (act_) act_();
        Close();
    }

private:
    std::string name_;
    std::function<void()> act_;
};

// Notes what the events want the player to see.
class Map : public WorldMap {
public:
    Map() { SetCurrent(this); }
    ~Map() override { SetCurrent(nullptr); }

    void SetTargetArea(int32_t map, int32_t area, Done done) override { Note("look " + Id(map, area), done); }
    void SetTarget(int32_t map, Done done) override { Note("look " + std::to_string(map), done); }
    bool SetActiveCloud(int32_t map, int32_t area, bool isShown) override {
        Note((isShown ? "cloud " : "clear ") + Id(map, area), {});
        return true;
    }
    void PlayAreaOpening(const Http::Quest::Area& area, Done done) override {
        Note("grow " + Id(area.map_id, area.area_id), done);
    }
    void PlayMapComplete(MapElement map, int32_t, Done done) override {
        Note("complete " + std::to_string(static_cast<int32_t>(map)), done);
    }
    void PlayTreeOpening(Done done) override { Note("tree", done); }

    std::optional<Vector3> ButtonPosition(int32_t stage) const override {
        return stage == kUnknownStage ? std::nullopt : std::optional(Vector3{});
    }
    bool HasRoads() const override { return true; }
    void OpenButton(int32_t stage) override { Note("open " + std::to_string(stage), {}); }
    void WalkTo(int32_t stage, Done) override { Note("walk " + std::to_string(stage), {}); }  // and never arrives

    static constexpr int32_t kUnknownStage = 1000099;

private:
    static std::string Id(int32_t map, int32_t area) { return std::to_string(map) + "/" + std::to_string(area); }
    static void Note(std::string what, const Done& done) {
        log.push_back(std::move(what));
        if (done) done();
    }
};

class HubEventsTest : public SceneTest {
protected:
    HubEventsTest() {
        log.clear();
        store.initQuestProgress();
        store.user = std::make_shared<Http::User::UserInfo>();
        store.user->tutorial = std::make_shared<Http::User::Tutorial>();
        store.user->tutorial->step = -1;
        store.SaveMapStatus = Util::IDataRepository::MAP_STATUS::NORMAL;
    }
    ~HubEventsTest() override { Util::Context::DeleteRepository(); }

    static EventManager& Events() { return EventManager::instance(); }
    static void Run(float seconds = 1) {
        Events().Init();
        Events().Exec();
        Wait(seconds);
    }
    void GiveQuest(int32_t map, int32_t stage) {
        Http::Quest::QuestBase quest;
        quest.quest_id = stage * 100 + 1;
        quest.map_id = map;
        quest.stage_id = stage;
        store.UpdateQuestBase({quest});
        store.GetQuestProgress()->ClearQuest = std::make_shared<Http::Quest::QuestInfo>();
        store.GetQuestProgress()->ClearQuest->quest_id = quest.quest_id;
    }

    Util::IDataRepository& store = Util::Context::data();
};

TEST_F(HubEventsTest, RunOneAfterAnotherByTheirQueues) {
    Events().Add<Told>(Last)->Name("last");
    Events().Add<Told>(First)->Name("first", [] {
        // Even what comes in before it doesn't take its end for its own.
        Events().Add<Told>(First)->Name("late");
        Events().Add<Told>(Normal)->Name("normal");
    });
    Run();
    EXPECT_THAT(log, ElementsAre("first", "late", "normal", "last"));
    EXPECT_TRUE(Events().GetEnd());
}

TEST_F(HubEventsTest, AreDroppedTogetherEvenByOneOfThem) {
    Events().Add<Told>(First)->Name("leave", &EventManager::RemoveAllEvent);
    Events().Add<Told>(First)->Name("never");
    Events().Add<Told>(Last)->Name("never");
    Run();
    EXPECT_THAT(log, ElementsAre("leave"));
    EXPECT_TRUE(Events().GetEnd());
}

TEST_F(HubEventsTest, WithoutAMapEveryOpeningIsOverAtOnce) {
    GiveQuest(1000, 1000001);
    store.GetQuestProgress()->area_open_list = {
        std::make_shared<Http::Quest::Area>(Http::Quest::Area{1000, 1, 2, 1, 2})};
    Events().Add<EventStageOpen>(First);
    Events().Add<EventStoryMapAreaClear>(First);
    Events().Add<EventStoryMapAreaOpen>(First);
    Run();
    EXPECT_TRUE(Events().GetEnd());
}

TEST_F(HubEventsTest, AreasGrowThenTheMapIsCompleteThenNewIslandsAppear) {
    Map map;
    GiveQuest(1101, 1101001);
    // One of the two stages that have opened lies at home, where there is nothing to fly to.
    Http::Quest::StageBase home, island;
    home.map_id = 1101;
    home.stage_id = 1101005;
    island.map_id = 1102;
    island.area_id = 1;
    island.stage_id = 1102001;
    store.UpdateStageBase({home, island});
    store.GetQuestProgress()->quest_open_stage_list = {home.stage_id, island.stage_id};
    const auto area = [](int32_t id, int32_t clear) {
        return std::make_shared<Http::Quest::Area>(Http::Quest::Area{1101, id, 2, 1, clear});
    };
    store.GetQuestProgress()->area_open_list = {area(1, 1), area(2, 2)};
    Events().Add<EventStageOpen>(First);
    Run();
    EXPECT_THAT(log, ElementsAre("cloud 1102/1", "look 1101/1", "grow 1101/1", "look 1101/2", "grow 1101/2",
                                 "complete 1101", "look 1102", "clear 1102/1"));
    EXPECT_TRUE(Events().GetEnd());
    EXPECT_THAT(store.GetOpenStageList(), IsEmpty());
}

TEST_F(HubEventsTest, AClearedTowerIsCelebratedWithoutAMap) {
    store.eventClearName = "ことばの塔";
    Events().Add<EventTowerClear>(First);
    Run();
    const Engine::SceneObject* const title = Engine::SceneObject::Find("title");
    ASSERT_TRUE(title);
    EXPECT_EQ(title->GetComponent<Engine::Text>()->GetText(), "ことばの塔");
    EXPECT_FALSE(Events().GetEnd());
    Tap("curtain");
    EXPECT_TRUE(Events().GetEnd());
    EXPECT_EQ(store.eventClearName, "");
}

TEST_F(HubEventsTest, TheWordTreeOpensOnceAndEndsTheShow) {
    Map map;
    GiveQuest(1000, 1000001);
    // No island stays under the clouds that were to lift in the show.
    std::vector<Http::Quest::StageBase> islands(2);
    for (int32_t i = 0; i < 2; ++i) {
        islands[static_cast<size_t>(i)].map_id = 1102;
        islands[static_cast<size_t>(i)].area_id = i + 1;
        islands[static_cast<size_t>(i)].stage_id = 1102001 + i;
    }
    store.UpdateStageBase(islands);
    store.GetQuestProgress()->quest_open_stage_list = {1102001, 1102002};
    const auto tree = std::make_shared<Http::Quest::Area>(Http::Quest::Area{1000, 1, 2, 1, 2});
    store.GetQuestProgress()->area_open_list = {tree, tree};
    Events().Add<EventStageOpen>(First);
    Run();
    EXPECT_THAT(log, ElementsAre("cloud 1102/1", "cloud 1102/2", "look 1000/1", "grow 1000/1", "complete 1000", "tree",
                                 "clear 1102/1", "clear 1102/2"));
    EXPECT_FALSE(store.GetQuestProgress()->isOpenTree);
}

TEST_F(HubEventsTest, APieceThatNeverArrivesHoldsNobodyUp) {
    Map map;
    Common::QuestProgress::getLastMapStageID = [](MapElement) { return -1; };
    store.GetQuestProgress()->quest_open_stage_list = {1000002, 1000002, 1000003, Map::kUnknownStage, 1000004};
    Events().Add<EventRoadPaint>(Last);
    Run(12);
    EXPECT_THAT(log, ElementsAre("open 1000002", "walk 1000002", "open 1000003", "walk 1000003"));
    EXPECT_TRUE(Events().GetEnd());
    Common::QuestProgress::getLastMapStageID = {};
}

}  // namespace
}  // namespace Ivra::Scenes::Connection
