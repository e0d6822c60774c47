#include "api/battle/BattleResult.h"
#include "api/storymap/StoryMap.h"
#include "api/user/User.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "scenes/home/View.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/shell/MapTopButtonEvent.h"
#include "tests/scenes/SceneTest.h"
#include "widgets/TimeRemainingView.h"

namespace Ivra::Scenes::Home {
namespace {

class HomeTest : public SceneTest {
protected:
    HomeTest() {
        store.initQuestProgress();
        store.user = std::make_shared<Http::User::UserInfo>();
        store.user->tutorial = std::make_shared<Http::User::Tutorial>();
        store.user->tutorial->step = -1;
    }
    ~HomeTest() override { Util::Context::DeleteRepository(); }

    static Model::MapPtr Chapter(int32_t id, int32_t part, bool isReleased, bool isOpen, bool isClear) {
        auto map = std::make_shared<Http::StoryMap::MapDetail>();
        map->story_map_id = id;
        map->part_id = part;
        map->is_released = isReleased;
        map->is_open = isOpen;
        map->is_clear = isClear;
        return map;
    }

    Util::IDataRepository& store = Util::Context::data();
};

TEST_F(HomeTest, ANewRankOpensItsEntranceBeforeThePlayersEyes) {
    store.user->rank = 16;
    store.SaveUserRank_Open = 15;
    View* const view = View::Create();
    view->ChangePage(Top, false, {}, true);
    EXPECT_EQ(view->bringUpRoot->Status(), FunctionButton::ButtonStatus::OPEN);
    EXPECT_EQ(view->adventureRoot->Status(), FunctionButton::ButtonStatus::RELEASE);
    EXPECT_TRUE(view->towerRoot->IsLocked());

    auto& events = Connection::EventManager::instance();
    events.Add<Map::MainMenu::MapTopButtonEvent>(Connection::EventManager::Event_State::Last);
    events.Init();
    events.Exec();
    Wait(0.8f);
    view->SetLockButtons();  // as whenever home comes to the front again
    ASSERT_TRUE(StepUntil([] { return Current() == "Tutorial.Dialog"; }));
    EXPECT_TRUE(view->GetPageActiveStatus(Quests));
    Wait(1);
    Tap("closeBtn");
    EXPECT_TRUE(StepUntil([&] { return events.GetEnd(); }));
    view->SetLockButtons();
    EXPECT_EQ(view->adventureRoot->Status(), FunctionButton::ButtonStatus::OPEN);
}

// The same view shows one end after the other.
TEST_F(HomeTest, OnlyTheLastDayIsMarked) {
    constexpr int64_t kHour = 3600'000;
    auto* const left = Engine::Resources::LoadTemplate("Prefabs/Home/time_left")->Instantiate<TimeRemainingView>();
    const auto greenAfter = [left](int64_t hours) {
        left->Set(ZLKIT::Common::Time::Manager::clientTime() + hours * kHour);
        return left->txtValue->GetColor().g;
    };
    const float calm = greenAfter(50);
    EXPECT_LT(greenAfter(5), calm);
    EXPECT_EQ(greenAfter(50), calm);
}

TEST_F(HomeTest, TheChaptersOpenWhereThePlayerGoesOn) {
    const auto done = Chapter(1, 1, true, true, true), next = Chapter(2, 1, true, true, false),
               closed = Chapter(3, 1, true, false, false), other = Chapter(9, 2, true, true, false);
    const struct {
        std::vector<Model::MapPtr> maps;
        int32_t visited, released;  // -1 for none
        size_t focus;
    } cases[] = {
        {{done, next, closed}, -1, -1, 1},
        {{done, closed}, -1, -1, 0},
        {{closed}, -1, -1, 0},
        {{done, next, closed}, 3, -1, 2},
        {{done, next, closed, other}, 1, 3, 2},
        {{done, next, other}, 9, -1, 0},
        {{}, -1, -1, 0},
    };
    for (const auto& one : cases) {
        Model model;
        model.SetStoryMapDetailList(one.maps);
        model.lastSelectedMapId = one.visited;
        std::vector<Http::Battle::StoryMapInfo> released;
        if (one.released >= 0) released.push_back({.story_map_id = one.released});
        store.MapRecorder().SetReleaseStoryMapInfo(released);
        EXPECT_EQ(model.FocusMapIndex(), one.focus) << one.maps.size() << " maps, visited " << one.visited;
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Home
