#include "api/user/User.h"
#include "battle/flow/TutorialDialogArgument.h"
#include "data/store/IDataRepository.h"
#include "scenes/tutorial/PleaseTap.h"
#include "scenes/tutorial/TutorialManager.h"
#include "scenes/tutorial/clear/Scene.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Tutorial {
namespace {

class TutorialTest : public SceneTest {
protected:
    TutorialTest() {
        user->tutorial = std::make_shared<Http::User::Tutorial>();
        Util::Context::data().user = user;
    }
    ~TutorialTest() override { Util::Context::DeleteRepository(); }

    void Stand(int32_t step, std::vector<int32_t> lessons = {}) {
        user->tutorial->step = step;
        user->tutorial->in_game_list = std::move(lessons);
    }

    std::shared_ptr<Http::User::UserInfo> user = std::make_shared<Http::User::UserInfo>();
    int told = 0;
    TutorialManager::Callback Note() {
        return [this] { ++told; };
    }
};

TEST_F(TutorialTest, StepsOfTheMainTutorialOnlyGoForward) {
    Stand(TutorialDef::TUTORIAL_CONVERSATION_3);
    const struct {
        int32_t definition, step;
        bool isStarted;
    } asked[] = {{12, 2, true},
                 {12, 2, false},
                 {12, 1, false},
                 {12, 3, true},
                 {11, 0, false},
                 {-1, -1, false},
                 // Whether the player is there at all may be asked at any time.
                 {12, -1, true},
                 {12, -1, true}};
    for (const auto& [definition, step, isStarted] : asked) {
        EXPECT_EQ(TutorialManager::CheckStartTutorialMain(definition, step), isStarted) << definition << " " << step;
    }
    EXPECT_EQ(Current(), "Empty");
}

TEST_F(TutorialTest, LessonsWaitForTheEndOfTheMainTutorial) {
    Stand(TutorialDef::TUTORIAL_GACHA, {7, 16, 36, 52});
    EXPECT_FALSE(TutorialManager::CheckStartTutorial(52));
    EXPECT_EQ(TutorialManager::TutorialCheck(110200101), 16);

    Stand(TutorialDef::TUTORIAL_COMPLETE, {7, 16, 36, 52});
    EXPECT_TRUE(TutorialManager::CheckStartTutorial(52, Note()));  // the battle shows it
    EXPECT_FALSE(TutorialManager::CheckStartTutorial(8, Note()));
    EXPECT_FALSE(TutorialManager::CheckStartTutorial(36, Note()));  // no panel is full
    EXPECT_EQ(told, 0);
    EXPECT_EQ(Current(), "Empty");
}

TEST_F(TutorialTest, APageStaysForASecondAndLeavesOnce) {
    const auto page = std::make_shared<Dialog::Argument>();
    page->tutorial_id = 3;
    page->closed = [this](int32_t) { ++told; };
    Open("Tutorial.Dialog", page);
    PressBack();
    EXPECT_EQ(Current(), "Tutorial.Dialog");
    Wait(0.5f);
    Show("page");
    Tap("closeBtn");
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(told, 1);
}

TEST_F(TutorialTest, TipsLeaveOnce) {
    const auto tips = std::make_shared<Clear::Argument>();
    tips->closed = [this](int32_t index) { told += index == 0 ? 1 : 100; };
    Open("Tutorial.Clear", tips);
    Engine::Resources::FinishLoading();
    Wait(0.1f);
    Show("tips");
    Tap("closeBtn");
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(told, 1);
}

TEST_F(TutorialTest, OnlyThePointedThingCanBeTapped) {
    Engine::Template::Parse(R"({
        "name": "view", "anchor": "stretch", "components": { "Canvas": {} },
        "children": [
            { "name": "left", "at": [-150, 0], "size": [100, 100], "components": { "Image": {}, "Button": {} } },
            { "name": "right", "at": [150, 0], "size": [100, 100], "components": { "Image": {}, "Button": {} } }
        ]
    })",
                            "test")
        ->Instantiate(ZLKIT::GUI::Manager::Root());
    std::string tapped;
    for (const char* name : {"left", "right"}) {
        Engine::SceneObject::Find(name)->GetComponent<Engine::Button>()->onClick.Add(
            [&tapped, name] { tapped += name; });
    }
    PleaseTap::LeaveOnly("right");
    Wait(0.2f);
    Show("pointer");
    Tap("left");
    EXPECT_EQ(tapped, "");
    Tap("right");
    EXPECT_EQ(tapped, "right");

    // The guidance goes with what it points at.
    Engine::SceneObject::Destroy(Engine::SceneObject::Find("right"));
    Wait(0.1f);
    Tap("left");
    EXPECT_EQ(tapped, "rightleft");
}

// Players have learned to drag cards: the one that they are to tap must not go away with its list.
TEST_F(TutorialTest, TheListOfThePointedThingStandsStill) {
    Engine::Template::Parse(R"({
        "name": "view", "anchor": "stretch", "components": { "Canvas": {} },
        "children": [
            {
                "name": "list", "size": [200, 200],
                "components": { "Image": {}, "ScrollView": { "content": "content", "horizontal": false } },
                "children": [
                    {
                        "name": "content", "size": [200, 1000],
                        "children": [
                            { "name": "card", "at": [0, 300], "size": [100, 100], "components": { "Image": {}, "Button": {} } }
                        ]
                    }
                ]
            }
        ]
    })",
                            "test")
        ->Instantiate(ZLKIT::GUI::Manager::Root());
    Wait(0.1f);
    const auto place = [] { return Engine::EventSystem::ScreenPoint(*Engine::SceneObject::Find("card")); };
    const auto middle = Engine::EventSystem::ScreenPoint(*Engine::SceneObject::Find("list"));
    const auto pull = [&place] {
        const Engine::Vector2 start = place();
        Engine::Input::Press(start);
        for (const float way : {30.f, 60.f, 90.f}) {
            Wait(0.05f);
            Engine::Input::Move(start + Engine::Vector2{0, way});
        }
        Wait(0.05f);
        Engine::Input::Release(start + Engine::Vector2{0, 90});
        Wait(1);
    };
    PleaseTap::LeaveOnly("card");
    Wait(0.1f);
    EXPECT_NEAR(place().y, middle.y, 1);
    pull();
    EXPECT_NEAR(place().y, middle.y, 1);
    PleaseTap::Release();
    pull();
    EXPECT_GT(place().y, middle.y + 20);
}

}  // namespace
}  // namespace Ivra::Scenes::Tutorial
