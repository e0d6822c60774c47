/*
 * Drives the scene manager through changes, overlays and returns, and checks which hooks of which
 * scene are called, how often and in what order. Scripted scenes write their calls into one global
 * list and can act from inside a hook, which is how the tests bring about requests that arrive in
 * the middle of a transition. A fake fade of three frames stands in for the transition. The
 * fixture boots scene "A" and clears the list, so a test starts with "A" playing and nothing
 * recorded.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/input/Input.h"
#include "framework/core/scene/Manager.h"

using Engine::Runtime;
using Engine::SceneObject;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using ZLKIT::Scene::Attribute;
using ZLKIT::Scene::Base;
using ZLKIT::Scene::Manager;

namespace {

// Global because the manager makes the scenes through factories, so a test has no direct way to
// hand them a list.
std::vector<std::string> calls;

// A scene that writes down what happens to it and can be told to act in one of its hooks.
class TestScene : public Base {
public:
    static inline std::map<std::string, std::function<void(TestScene&)>> actions;  // by "<id>.<hook>"

    void Say(const std::string& hook) {
        const std::string call = sceneId.name + "." + hook;
        calls.push_back(call);
        // Taking the action out of the map before it runs makes it fire once, and lets it change
        // the map itself. The call is written down first, so whatever the action sets off appears
        // after it.
        if (const auto action = actions.extract(call)) action.mapped()(*this);
    }
    void OnInitScene() override { Say("init"); }
    void OnDestroyedPrevScene() override { Say("prevGone"); }
    void OnStartScene() override { Say("start"); }
    void OnStartControl() override { Say("play"); }
    void OnNextScene() override { Say("next"); }
    void OnStopControl() override { Say("stop"); }
    void OnPrepareEndScene(bool isNextAddScene) override { Say(isNextAddScene ? "prepareAdd" : "prepare"); }
    void OnEndScene() override { Say("end"); }
    void OnDestroyScene() override { Say("destroy"); }
    // Writes only when a destroyed scene is still updated. Ordinary frames leave the list alone,
    // so the exact lists in the tests hold however many frames pass.
    void Update() override {
        if (state == State::Destroy) Say("UPDATED AFTER ITS END");
    }
    RECEIVES_ARGUMENTS(std::string)
    RECEIVES_RESULTS(std::string)

private:
    void ReceiveArgument(const std::string& previous, std::shared_ptr<std::string> argument) {
        Say("argument(" + previous + "," + *argument + ")");
    }
    void ReceiveResult(const std::string& previous, const std::string& from, std::shared_ptr<std::string> result) {
        Say("result(" + previous + "," + from + "," + *result + ")");
    }
};

// A transition without pictures: Play takes the new direction at once and then counts as running
// for three frames.
class TestFade : public Engine::Component, public ZLKIT::Scene::ITransition {
public:
    int framesLeft = 0;
    bool isCovered = false;
    bool IsDone() const override { return framesLeft == 0; }
    SceneObject* TransitionObject() const override { return gameObject; }
    void SetStable(bool) override {}
    bool IsStable() const override { return true; }
    void Play(bool forward) override {
        framesLeft = 3;
        isCovered = forward;
    }
    void OnFrame() override {
        // Stops at 0, because IsDone compares with exactly 0 and would be false again below it.
        if (framesLeft > 0) --framesLeft;
    }
};

class SceneManagerTest : public testing::Test {
protected:
    void SetUp() override {
        // The class is registered as "Test.A.Scene", while the tests ask for "A"; the "Test" given
        // to Initialize is the first part of that name.
        for (const char* id : {"A", "B", "C", "Dialog", "Other"}) {
            ZLKIT::Scene::SceneClass::Add(
                {std::string("Test.") + id + ".Scene", [] { return std::make_shared<TestScene>(); }});
        }
        fade = SceneObject::Create("fade")->AddComponent<TestFade>();
        SceneObject::Create("scenes")->AddComponent<Manager>();
        Manager::Initialize("Test", Engine::Ref<ZLKIT::Scene::ITransition>(fade.Get()));
        // The boot and its first frame call hooks of "A" too; these are thrown away so that they
        // don't stand in the tests' lists.
        Manager::BootScene("A");
        Step();
        calls.clear();
    }
    void TearDown() override {
        Runtime::Instance().Shutdown();
        // The map is static and would carry actions that never fired into the next test.
        TestScene::actions.clear();
        Engine::Log::SetListener(nullptr);
    }
    static void Step(int frames = 1) {
        while (frames--) Runtime::Instance().Step(0.1f);
    }
    static std::string Current() { return Manager::CurrentScene() ? Manager::CurrentScene()->sceneId.name : "none"; }
    static int Count(const std::string& call) { return static_cast<int>(std::count(calls.begin(), calls.end(), call)); }
    // Changes the scene without the fade and with the argument "x", for tests in which the old
    // screen shall go right away.
    static void ChangeAtOnce(const std::string& id) {
        auto attribute = Attribute::BackableNoAnim();
        attribute->arg = Engine::Value("x");
        Manager::ChangeSceneAttribute(id, attribute);
    }

    Engine::Ref<TestFade> fade;
};

TEST_F(SceneManagerTest, AChangeCallsTheHooksInOrderBehindTheFade) {
    Manager::ChangeScene("B", "hello");
    // The new scene gets its argument and is initialized while the old one still stands. All this
    // happens inside ChangeScene, before any frame has passed.
    EXPECT_THAT(calls, ElementsAre("B.argument(A,hello)", "A.next", "B.init", "A.stop", "A.prepare"));
    EXPECT_TRUE(fade->isCovered);
    Step(20);
    // Skips the five calls checked above. The old scene is ended and destroyed before the new one
    // starts.
    EXPECT_THAT(std::vector(calls.begin() + 5, calls.end()),
                ElementsAre("A.end", "A.destroy", "B.prevGone", "B.start", "B.play"));
    EXPECT_FALSE(fade->isCovered);
    EXPECT_EQ(Manager::BackSceneNum(), 1u);
}

// What the old screens have asked for, or ask for while they go, doesn't come any more; what the new one asks for does.
TEST_F(SceneManagerTest, ANewStartForgetsWhatTheOldScreensWanted) {
    Manager::ChangeScene("B");
    Manager::AddScene("Dialog");  // waits
    Manager::StartAnew("C");
    Manager::ChangeScene("Other");
    // Two requests made from hooks: the first comes while the old screen goes and is dropped, the
    // second comes from the new screen and counts. That is why "A" is current at the end.
    TestScene::actions["B.destroy"] = [](TestScene&) { Manager::AddScene("Other"); };
    TestScene::actions["C.play"] = [](TestScene&) { Manager::AddScene("A"); };
    Step(40);
    EXPECT_EQ(Current(), "A");
    EXPECT_EQ(Count("C.play"), 1);
    EXPECT_EQ(Count("Dialog.init") + Count("Other.init"), 0);
}

TEST_F(SceneManagerTest, AnOverlayKeepsTheSceneBeneathAndReturnsItsResult) {
    Manager::AddScene("Dialog");
    // An overlay needs no frame and no fade. "A" is stopped and ended but neither destroyed nor
    // told of a next scene.
    EXPECT_THAT(calls, ElementsAre("Dialog.init", "A.stop", "A.prepareAdd", "A.end", "Dialog.start", "Dialog.play"));
    calls.clear();
    Manager::BackScene("yes");
    // The result arrives before the dialog is taken down. "A" goes on with start and play but has
    // no init, since it is still the same object.
    EXPECT_THAT(calls, ElementsAre("A.result(Dialog,Dialog,yes)", "Dialog.stop", "Dialog.prepare", "Dialog.end",
                                   "Dialog.destroy", "A.prevGone", "A.start", "A.play"));
    EXPECT_EQ(Manager::BackSceneNum(), 0u);

    const std::weak_ptr<Base> scene = Manager::CurrentScene();
    Runtime::Instance().Shutdown();
    EXPECT_TRUE(scene.expired());  // it doesn't hold itself
}

TEST_F(SceneManagerTest, ASceneLeftIsMadeAnewWithItsArgumentAndAllResults) {
    Manager::ChangeScene("B", "first");
    Step(20);
    // "B" is left twice, for "C" and for "Other", and gets a result from each. Only the calls of
    // the second return are kept.
    for (const auto& [next, result] : {std::pair{"C", "r"}, {"Other", "s"}}) {
        Manager::ChangeScene(next);
        Step(20);
        calls.clear();
        Manager::BackScene(result);
        Step(20);
    }
    // The new "B" gets its first argument again and then the results in the order they came.
    // "Other" is the scene just left in all three calls, while the second name in a result tells
    // who gave it.
    EXPECT_THAT(std::vector(calls.begin(), calls.begin() + 3),
                ElementsAre("B.argument(Other,first)", "B.result(Other,C,r)", "B.result(Other,Other,s)"));
    EXPECT_EQ(Current(), "B");
}

// A dialog's closing callback, or an overlay's start, may leave the whole screen.
TEST_F(SceneManagerTest, AChangeFromInsideAnOverlaysHooksLeavesTheScreenBeneathItOnce) {
    for (const bool withFade : {true, false}) {
        for (const std::string hook : {"Dialog.destroy", "Dialog.start"}) {
            SCOPED_TRACE(hook + (withFade ? " with fade" : " at once"));
            const std::string before = Current();
            // The four rounds share one fixture, so the target depends on where the last round
            // ended: A to B, B to C, C to B, B to C.
            const std::string next = before == "B" ? "C" : "B";
            // The action refers to locals of this round, so it has to fire before the round ends.
            TestScene::actions[hook] = [&](TestScene&) {
                withFade ? Manager::ChangeScene(next, "x") : ChangeAtOnce(next);
            };
            calls.clear();
            Manager::AddScene("Dialog");
            Step();
            // In the other case the overlay's own start has already asked for the change, so there
            // is nothing to close.
            if (hook == "Dialog.destroy") Manager::BackSceneResultNothing();
            Step(20);
            EXPECT_EQ(Current(), next);
            EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
            EXPECT_EQ(Count(before + ".destroy"), 1);
            EXPECT_EQ(Count("Dialog.destroy"), 1);
            // The way back to the old screen is known by its id alone. The entry holds no scene,
            // because the old one was destroyed and would be made anew.
            EXPECT_EQ(Manager::Peek()->backID.name, before);
            EXPECT_EQ(Manager::Peek()->scene, nullptr);
            EXPECT_FALSE(fade->isCovered);
        }
    }
}

TEST_F(SceneManagerTest, AChangeWhileAnOverlayPreparesDestroysBothOnce) {
    // One open step of progress that is never reported done keeps the dialog preparing, so the
    // change reaches it before it has started.
    TestScene::actions["Dialog.init"] = [](TestScene& scene) { scene.addProgress(1); };
    Manager::AddScene("Dialog");
    Manager::ChangeSceneNoReturn("B");
    Step(20);
    EXPECT_EQ(Count("A.destroy"), 1);
    EXPECT_EQ(Count("Dialog.destroy"), 1);
    EXPECT_EQ(Current(), "B");
    EXPECT_EQ(Manager::BackSceneNum(), 0u);
}

// "Connection lost, try again": closed before the new scene has come, or after it, and perhaps needed twice.
TEST_F(SceneManagerTest, AnOverlayOpenedWhileTheNextScenePreparesLeadsToThatScene) {
    struct Case {
        bool isClosedBefore;
        int overlays;
        bool clearsStack;
    };
    // The rounds are: one dialog closed before the new scene is ready, two such dialogs in turn,
    // one dialog still open when the scene arrives, and the same with a cleared stack.
    for (const Case& c : {Case{true, 1, false}, {true, 2, false}, {false, 1, false}, {false, 1, true}}) {
        SCOPED_TRACE(std::to_string(c.isClosedBefore) + std::to_string(c.overlays) + std::to_string(c.clearsStack));
        const std::string left = Current(), next = left == "B" ? "C" : "B";
        TestScene::actions[next + ".init"] = [](TestScene& scene) { scene.addProgress(1); };
        auto attribute = Attribute::Backable();
        attribute->clearStack = c.clearsStack;
        Manager::ChangeSceneAttribute(next, attribute);
        // Gives the fade time to cover the screen and the old scene time to go. The list is
        // cleared after that, so any later start of the old scene would be a wrong return to it.
        Step(10);
        calls.clear();
        for (int i = 0; i < c.overlays; ++i) {
            Manager::AddScene("Dialog");
            Step();
            EXPECT_EQ(Current(), "Dialog");
            if (!c.isClosedBefore) continue;
            Manager::BackScene("again");
            Step(2);
        }
        // Reports the step that init opened, and the next scene can come. In the rounds with an
        // open dialog it arrives beneath that dialog.
        Manager::NextScene()->setDoneProgress(1, true);
        Step(20);
        if (!c.isClosedBefore) {
            EXPECT_EQ(Current(), "Dialog");
            // The fade has to open although the dialog, and not the new scene, is current.
            EXPECT_FALSE(fade->isCovered);
            Manager::BackScene("again");
            Step(2);
        }
        EXPECT_EQ(Count("Dialog.destroy"), c.overlays);
        EXPECT_EQ(Count(left + ".start"), 0);
        EXPECT_EQ(Count(next + ".destroy"), 0);
        EXPECT_EQ(Current(), next);
        EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
        // Only the round that clears the stack ends with no way back.
        EXPECT_EQ(Manager::BackSceneNum() > 0, !c.clearsStack);
    }
}

TEST_F(SceneManagerTest, TheBackKeyDoesNotReachASceneThatIsGone) {
    Manager::CurrentScene()->enableBack = true;
    TestScene::actions["B.init"] = [](TestScene& scene) { scene.addProgress(1); };
    Manager::ChangeScene("B");
    Step(10);
    Manager::CurrentScene()->enableBack = true;  // as a scene leaves it that never clears it
    ZLKIT::Scene::BackKey::Entry();
    SceneObject::Create("key")->AddComponent<ZLKIT::Scene::BackKey>();
    Step(2);
    // The one entry is the way back from "B". Had the key reached the old scene, the entry would
    // have been used up.
    EXPECT_EQ(Manager::BackSceneNum(), 1u);
}

TEST_F(SceneManagerTest, ADoublePressOfTheBackKeyClosesOneOverlay) {
    SceneObject::Create("key")->AddComponent<ZLKIT::Scene::BackKey>();
    for (const char* id : {"Other", "Dialog"}) {
        TestScene::actions[std::string(id) + ".play"] = [](TestScene& scene) { scene.enableBack = true; };
        Manager::AddScene(id);
        Step(5);
    }
    // Each round is one double press, with three frames or 0.3 seconds between the two. The first
    // round must end at "Other": its second press may not close that one as well.
    for (const char* const next : {"Other", "A"}) {
        Engine::Input::ReleaseBack();
        Step(3);
        Engine::Input::ReleaseBack();
        Step(3);
        EXPECT_EQ(Current(), next);
    }
}

TEST_F(SceneManagerTest, AClosingOverlayThatForgetsTheStackLeavesNothingBehind) {
    Manager::AddScene("Other");
    Manager::AddScene("Dialog");
    // The stack is emptied while the overlay is being closed, so its entries can no longer lead to
    // the scenes beneath. "A" and "Other" must be destroyed all the same, and once only.
    TestScene::actions["Dialog.destroy"] = [](TestScene&) {
        Manager::ClearStack();
        Manager::ChangeScene("B");
    };
    Manager::BackSceneResultNothing();
    Step(20);
    EXPECT_EQ(Current(), "B");
    for (const char* id : {"A", "Other", "Dialog"}) EXPECT_EQ(Count(std::string(id) + ".destroy"), 1) << id;
}

TEST_F(SceneManagerTest, AnOverlayThatOpensAsTheNewSceneGetsReadyDoesNotKeepTheScreenBlack) {
    TestScene::actions["B.start"] = [](TestScene& scene) {
        scene.addProgress(1);
        // The scene is passed as a parameter and not captured: parameters are copied into the
        // coroutine's frame, while captures would die with the temporary lambda at the first wait.
        scene.startCoroutineWaitBeforeStartControl("wait", [](TestScene* self) -> Engine::Routine {
            co_await Engine::NextFrame{};
            Manager::AddScene("Dialog");
            self->setDoneProgress(1, true);
        }(&scene));
    };
    Manager::ChangeScene("B");
    Step(30);
    EXPECT_EQ(Current(), "Dialog");
    // "B" has not begun to play, since the dialog came first, but the fade must open all the same.
    EXPECT_FALSE(fade->isCovered);
    Manager::BackSceneResultNothing();
    Step(2);
    EXPECT_EQ(Current(), "B");
    EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
}

TEST_F(SceneManagerTest, TwoOverlaysOfOneIdOpenedTogetherBothLive) {
    Manager::AddScene("Dialog");
    Manager::AddScene("Other");
    Step();
    Manager::AddScene("Dialog");  // the first one lies beneath "Other" and goes, with all above it
    Manager::AddScene("C");       // asks while the request before it waits a frame
    Step(5);
    EXPECT_EQ(Current(), "Dialog");
    // Three entries need three returns to get down to "A", which has been beneath all the time and
    // was never destroyed.
    EXPECT_EQ(Manager::BackSceneNum(), 3u);
    for (int left = 3; left > 0; --left) {
        Manager::BackSceneResultNothing();
        Step(2);
    }
    EXPECT_EQ(Current(), "A");
    EXPECT_EQ(Count("A.destroy"), 0);
}

// "Dialog" lay over the screen that was left. It is gone, though its entry in the stack leads to the next screen.
TEST_F(SceneManagerTest, ADialogThatWentWithItsScreenIsNotTakenForAnOpenOne) {
    Manager::AddScene("Dialog");
    Step();
    // Holds "B" in preparation, so that the two overlays below open before it has come.
    TestScene::actions["B.init"] = [](TestScene& scene) { scene.addProgress(1); };
    Manager::ChangeScene("B");
    Step(10);
    for (const char* id : {"Other", "Dialog"}) {
        Manager::AddScene(id);
        Step(3);
    }
    Manager::NextScene()->setDoneProgress(1, true);
    Step(20);
    // Two overlays are open, so two returns must lead to "B". A third step, back to the old
    // screen, would show as a start of "A".
    for (int i = 0; i < 2; ++i) {
        Manager::BackSceneResultNothing();
        Step(3);
    }
    EXPECT_EQ(Current(), "B");
    EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
    EXPECT_EQ(Count("A.start"), 0);
}

TEST_F(SceneManagerTest, ADialogThatLeavesTheScreenAsAnotherTakesItsPlace) {
    for (const char* id : {"Other", "Dialog", "C"}) Manager::AddScene(id);
    Step(3);
    // "Dialog" lies between "Other" and "C". Asking for "Other" again takes it down, and in that
    // moment it asks to leave the whole screen.
    TestScene::actions["Dialog.destroy"] = [](TestScene&) { ChangeAtOnce("B"); };
    Manager::AddScene("Other");
    Step(20);
    // How many overlays still lie above "B" is left open; the loop goes back until "B" is reached
    // or the stack is empty.
    while (Manager::Peek() && Current() != "B") {
        Manager::BackSceneResultNothing();
        Step(3);
    }
    EXPECT_EQ(Current(), "B");
    EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
}

TEST_F(SceneManagerTest, AScreenThatCameBeneathADialogGoesThoughTheStackWasCleared) {
    TestScene::actions["B.init"] = [](TestScene& scene) { scene.addProgress(1); };
    Manager::ChangeScene("B");
    Step(10);
    Manager::AddScene("Dialog");
    Step();
    // "B" is still preparing beneath the dialog when the stack is cleared, so no entry leads to it
    // any more. It becomes ready only after the change to "C" was asked for, and must still be
    // destroyed exactly once.
    Manager::ClearStack();
    Manager::ChangeScene("C");
    Manager::NextScene()->setDoneProgress(1, true);
    Step(40);
    EXPECT_EQ(Current(), "C");
    EXPECT_EQ(Count("B.destroy"), 1);
}

TEST_F(SceneManagerTest, AMissingSceneClassIsNamedAndChangesNothing) {
    std::vector<std::string> lines;
    Engine::Log::SetListener([&](auto, std::string_view line) { lines.emplace_back(line); });
    Manager::ChangeScene("Nowhere");
    Step(5);
    EXPECT_THAT(lines, ElementsAre("There is no scene class for \"Nowhere\""));
    EXPECT_EQ(Current(), "A");
    // Not even the first hooks of a change were called on "A", so the class is looked up before
    // the current scene is told anything.
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(SceneManagerTest, TheBackStackKeepsTheNewest64) {
    for (int i = 0; i < 70; ++i) {
        auto entry = Attribute::NoReturn();
        entry->backID.name = std::to_string(i);
        Manager::Push(entry);
    }
    EXPECT_EQ(Manager::BackSceneNum(), Manager::STACK_MAX);
    // Of the entries 0 to 69 the six oldest, 0 to 5, were dropped. The list runs from newest to
    // oldest, so its back is "6".
    EXPECT_EQ(Manager::StackList().back()->backID.name, "6");
}

}  // namespace
