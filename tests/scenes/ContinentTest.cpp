#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/cards/QuestProgress.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/draw/Camera.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/touch/Manager.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/hub/events/MapCamera.h"
#include "scenes/hub/events/RoadPaint.h"
#include "scenes/map/continent/BtnQuest.h"
#include "scenes/map/continent/View.h"
#include "scenes/map/scene/WorldOfHub.h"
#include "tests/scenes/SceneTest.h"

namespace Map = Ivra::Scenes::Map;
namespace Connection = Ivra::Scenes::Connection;
using Engine::Vector2;
using Engine::Vector3;
using Ivra::Scenes::Common::QuestProgress;
using Ivra::Util::Context;

namespace {

// The world with painted roads, of a player whose third stage is cleared and whose fourth has opened.
class ContinentTest : public SceneTest {
protected:
    static constexpr int32_t kMap = 1101, kFirst = 1101001, kNext = 1101004, kLast = 1101012;

    ContinentTest() {
        Gallery::Cast::Load();
        Context::data().initQuestProgress();
        Context::data().SaveMapStatus = Ivra::Util::IDataRepository::MAP_STATUS::NORMAL;
        Context::data().user->tutorial = std::make_shared<Ivra::Http::User::Tutorial>();
        Context::data().user->tutorial->step = -1;
        Engine::SceneObject::Create("touch")->AddComponent<ZLKIT::Touch::Manager>();
        QuestProgress::SetPrefsCloudOpen(true);
        Context::data().UpdateAreaData(Ivra::Util::Records<Ivra::Http::Quest::Area>{
            std::make_shared<Ivra::Http::Quest::Area>(Ivra::Http::Quest::Area{kMap, 1, 0, 1, 0})});
        for (int32_t id = kFirst; id <= kNext; ++id) Gallery::Cast::OpenStage(id, id < kNext);
        Engine::Camera::Main()->transform->SetPosition({});
        world = Map::View::Create();
        Map::WorldOfHub::Open();
        StepUntil([this] { return world->getBtnQuest(kLast) != nullptr; });
        Wait(0.1f);
    }
    ~ContinentTest() override {
        Map::WorldOfHub::Close();
        Connection::EventManager::instance().RemoveAllEvent();
        Context::DeleteRepository();
    }

    // Where a stage's button is seen.
    Vector2 OnScreen(int32_t stage) const {
        const Vector3 point = Engine::Camera::Main()->WorldToScreen(world->getBtnQuestPos(stage));
        return {point.x, point.y};
    }
    void Drag(Vector2 way, float rest) {
        const Vector2 start{360, 640};
        Engine::Input::Press(start);
        for (int step = 1; step <= 5; ++step) {
            Step();
            Engine::Input::Move(start + way * (static_cast<float>(step) / 5));
        }
        Wait(rest);
        Engine::Input::Release(start + way);
        Step();
    }

    Engine::Ref<Map::View> world;
};

TEST_F(ContinentTest, TheHubLeadsThePlayerAlongTheRoad) {
    auto& events = Connection::EventManager::instance();
    Context::data().GetQuestProgress()->quest_open_stage_list = {kNext};
    Connection::MapCameraControl::DefaultCameraDelay();
    events.Add<Connection::EventRoadPaint>(Connection::EventManager::Event_State::Last);
    events.Init();
    events.Exec();
    Wait(1.7f);
    Show("continent-road");
    Wait(4);
    EXPECT_TRUE(events.GetEnd());
    Show("continent");
    const Vector2 place = OnScreen(kNext);
    EXPECT_NEAR(place.x, 360, 90) << "the new stage stands before the player";
    EXPECT_NEAR(place.y, 640, 160);
    EXPECT_EQ(Context::data().GetQuestProgress()->getStageID(), kNext);
    EXPECT_EQ(world->getBtnQuest(kNext)->getStat(), Map::BtnQuest::QuestSquareStat::OPEN_BOSS);
    EXPECT_EQ(world->getLastMapStageID(static_cast<Ivra::MapElement>(kMap)), kLast);
}

TEST_F(ContinentTest, TheWorldFollowsTheFingerAndGlidesOnAfterAFlickOnly) {
    const Vector2 before = OnScreen(kFirst);
    Drag({120, 0}, 0.3f);
    const Vector2 dragged = OnScreen(kFirst);
    EXPECT_NEAR(dragged.x - before.x, 120, 30);
    Wait(0.3f);
    EXPECT_NEAR(OnScreen(kFirst).x, dragged.x, 2) << "the finger had come to rest";
    Drag({-120, 0}, 0);
    const float flicked = OnScreen(kFirst).x;
    Wait(0.3f);
    EXPECT_LT(OnScreen(kFirst).x, flicked - 10);
}

// The word tree stands there once its flowers have opened.
TEST_F(ContinentTest, TheWordTreeBearsSilverOnTheMapToo) {
    EXPECT_FALSE(Engine::EventSystem::Find("word_tree/treeRoot"));
    auto silver = std::make_shared<Ivra::Http::User::SilverInfo>();
    silver->silver = silver->silver_max = 100;
    silver->silver_recover_sec = 60;
    Context::data().user->silver_info = silver;
    Context::data().GetQuestProgress()->isStartFlower = true;
    world->ResetTarget(0);
    Wait(1);
    EXPECT_TRUE(Engine::EventSystem::Find("word_tree/treeRoot"));
    Show("continent-tree");
}

}  // namespace
