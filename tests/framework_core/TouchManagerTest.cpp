/*
 * Plays finger input into the touch manager and compares the gestures it reports. A test registers
 * actions for `owner`, puts presses, moves and releases into `Input`, and then steps the runtime,
 * which is when the manager reads them and calls the actions. Each action writes a word to `log`
 * and keeps its latest values in `last` or `lastRotation`. As a frame lasts 0.1 seconds, the time
 * limits of the gestures can be counted in frames.
 */
#include "framework/core/touch/Manager.h"

#include <gmock/gmock.h>

#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "engine/input/Physics.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;
using ZLKIT::Touch::Info;
using ZLKIT::Touch::Manager;

namespace {

// Steps of a tenth of a second; what the gestures report stands in `log`.
class TouchManagerTest : public testing::Test {
protected:
    TouchManagerTest() {
        owner = SceneObject::Create("listener");
        SceneObject::Create("touch")->AddComponent<Manager>();
    }
    // The actions are registered through static calls and hold `this`, so they are dropped before
    // the fixture goes.
    void TearDown() override {
        Manager::UnRegisterAll();
        Input::Reset();
        Runtime::Instance().Shutdown();
    }

    Manager::SingleAction Say(const std::string& what) {
        return [this, what](const Info& finger) {
            log.push_back(what);
            last = finger;
        };
    }
    // The distance is rounded to a whole number so that it can stand in the log; the angle is kept
    // apart, as tests look at its sign alone.
    Manager::DoubleAction SayTwo(const std::string& what) {
        return [this, what](const Info&, const Info&, float distance, float rotation) {
            log.push_back(what + " " + std::to_string(std::lround(distance)));
            lastRotation = rotation;
        };
    }
    // The general swipe is registered first, yet the expected lists end with it: the order of the
    // reports does not follow the order of registration.
    void ListenToSwipes() {
        Manager::RegisterSwipe(owner, Say("swipe"));
        Manager::RegisterSwipeLeft(owner, Say("left"));
        Manager::RegisterSwipeRight(owner, Say("right"));
        Manager::RegisterSwipeUp(owner, Say("up"));
        Manager::RegisterSwipeDown(owner, Say("down"));
    }
    // What was reported during some more frames.
    std::vector<std::string> Step(int frames = 1) {
        // Clearing first means that the result covers these frames alone. The same words stay in
        // `log` afterwards for further checks.
        log.clear();
        for (int i = 0; i < frames; ++i) Runtime::Instance().Step(0.1f);
        return log;
    }

    SceneObject* owner;
    std::vector<std::string> log;
    Info last;
    float lastRotation = 0;
};

TEST_F(TouchManagerTest, AQuickReleaseNearTheStartIsATap) {
    Manager::RegisterRelease(owner, Say("release"));
    Manager::RegisterTap(owner, Say("tap"));
    // Each axis is measured by itself and must stay below 12. The way (11, -11) is about 15.6 long
    // and still a tap, while (12, 0) is not. The last case does not move at all but is held for
    // four frames before the release, which is too long.
    struct {
        Vector2 way;
        int frames;
        bool isTap;
    } const cases[] = {{{11, -11}, 2, true}, {{12, 0}, 2, false}, {{0, 12}, 2, false}, {{0, 0}, 4, false}};
    for (const auto& [way, frames, isTap] : cases) {
        Input::Press({300, 300});
        EXPECT_THAT(Step(frames), IsEmpty());
        Input::Release(Vector2{300, 300} + way);
        // Every case reports the release; a tap adds a second entry after it.
        EXPECT_EQ(Step().size(), isTap ? 2u : 1u) << way.x << "," << way.y << " after " << frames;
        EXPECT_EQ(log.front(), "release");
    }
}

TEST_F(TouchManagerTest, ATapWaitsForASecondOne) {
    Manager::RegisterTap(owner, Say("tap"));
    Manager::RegisterDoubleTap(owner, Say("double"));
    Input::Press({300, 300});
    // Press and release both arrive before the first step, so the manager meets them within one
    // frame. With a listener for double taps, the single tap is held back until no second one can
    // follow.
    Input::Release({305, 300});
    EXPECT_THAT(Step(4), IsEmpty());
    EXPECT_THAT(Step(), ElementsAre("tap"));  // 0.4 seconds after the start
    EXPECT_EQ(last.currentPosition, (Vector2{305, 300}));

    Step(5);
    Input::Press({300, 300});
    Input::Release({300, 300});
    Step(2);
    // The second press lies 8 to the side and still counts. It is enough by itself: the double tap
    // is reported without a second release, once in ten frames, and no single tap follows.
    Input::Press({308, 300});
    EXPECT_THAT(Step(10), ElementsAre("double"));
}

TEST_F(TouchManagerTest, ReleasesFarAwayAreSwipes) {
    ListenToSwipes();
    // The limits differ by direction: 50 is enough to the right and upwards, while -50 to the left
    // gives nothing and -51 does. A diagonal way reports both of its directions and then one
    // general swipe.
    struct {
        Vector2 way;
        std::vector<std::string> expected;
    } const cases[] = {{{50, 0}, {"right", "swipe"}},
                       {{-50, 0}, {}},
                       {{-51, -51}, {"left", "down", "swipe"}},
                       {{0, 50}, {"up", "swipe"}}};
    for (const auto& [way, expected] : cases) {
        Input::Press({300, 300});
        Step();
        Input::Release(Vector2{300, 300} + way);
        EXPECT_EQ(Step(), expected);
        Step();
    }
}

TEST_F(TouchManagerTest, ALongPressGoesOnUntilTheRelease) {
    Manager::RegisterLongPress(owner, Say("long"));
    Input::Press({300, 300});
    // The first frame starts the touch at time 0, so the tenth stands at 0.9 seconds and the
    // eleventh at 1.0. From there each frame reports, which makes three entries in the next three
    // frames.
    EXPECT_THAT(Step(10), IsEmpty());
    EXPECT_EQ(Step(3).size(), 3u);
    // Moving 20 away ends the long press although the finger is still down.
    Input::Move({320, 300});
    EXPECT_THAT(Step(5), IsEmpty());
}

TEST_F(TouchManagerTest, ACancelledFingerIsReleasedButHasNotTapped) {
    Manager::RegisterRelease(owner, Say("release"));
    Manager::RegisterTap(owner, Say("tap"));
    Input::Press({300, 300});
    Step();
    Input::Cancel();
    // The frame after the cancellation reports nothing yet. The release follows in a later frame,
    // once, with the last known position, and without a tap even though the finger had not moved.
    EXPECT_THAT(Step(), IsEmpty());
    EXPECT_THAT(Step(10), ElementsAre("release"));
    EXPECT_EQ(last.currentPosition, (Vector2{300, 300}));
}

TEST_F(TouchManagerTest, TheFingerThatStaysDoesNotJump) {
    ListenToSwipes();
    Manager::RegisterRelease(owner, Say("release"));
    Manager::RegisterTap(owner, Say("tap"));
    Manager::RegisterMove(owner, Say("move"));
    Manager::RegisterLongPress(owner, Say("long"));
    Input::Press({100, 100}, 1);
    Input::Press({500, 900}, 2);
    Step(2);
    Input::Release({100, 100}, 1);
    // Finger 1 was down briefly and has not moved, so its release is a tap too, while finger 2 is
    // still held.
    EXPECT_THAT(Step(), ElementsAre("release", "tap"));
    Input::Move({510, 900}, 2);
    EXPECT_THAT(Step(), ElementsAre("move"));
    // Movement and start are those of finger 2 itself. Measured from finger 1 at (100, 100), the
    // same frame would give a jump of (410, 800), which would later pass for a swipe.
    EXPECT_EQ(last.deltaPosition, (Vector2{10, 0}));
    EXPECT_EQ(last.initPosition, (Vector2{500, 900}));
    EXPECT_THAT(Step(5), IsEmpty());
    Input::Release({510, 900}, 2);
    // By now the finger has been down too long for a tap, and its way of 10 is too short for a
    // swipe.
    EXPECT_THAT(Step(), ElementsAre("release"));
}

TEST_F(TouchManagerTest, TwoFingersPinchAndTurn) {
    Manager::RegisterMove(owner, Say("move"));
    Manager::RegisterStart(owner, Say("start"));
    Input::Press({100, 100}, 1);
    Input::Press({200, 100}, 2);
    // Without listeners for two fingers, two simultaneous presses give one single-finger start.
    EXPECT_THAT(Step(), ElementsAre("start"));
    Input::Move({200, 110}, 2);
    EXPECT_THAT(Step(), ElementsAre("move"));  // nobody listens to two fingers
    // Finger 2 has moved, but the action is handed finger 1, which rests at (100, 100).
    EXPECT_EQ(last.currentPosition, (Vector2{100, 100}));

    Manager::RegisterPinch(owner, SayTwo("pinch"));
    Manager::RegisterStopTwo(owner, SayTwo("stop"));
    Manager::RegisterStartTwo(owner, SayTwo("start"));
    Input::Move({200, 100}, 2);
    // The listeners came while both fingers were already down. This frame takes in the change and
    // its reports are ignored; the next one, without movement, gives a stop with the plain
    // distance of 100.
    Step();
    EXPECT_THAT(Step(), ElementsAre("stop 100"));
    Input::Move({250, 100}, 2);
    EXPECT_THAT(Step(), ElementsAre("pinch 50"));
    Input::Move({230, 100}, 2);
    // A pinch is measured against the distance at its beginning, not against the frame before: 130
    // - 100 is 30, where the step from 150 to 130 would be -20.
    EXPECT_THAT(Step(), ElementsAre("pinch 30"));
    Manager::RegisterRotation(owner, SayTwo("turn"));
    // A frame at rest makes 130 the new base. Finger 2 then drops by 10, the distance becomes
    // about 130.4, and the pinch rounds to 0. The turn passes the distance itself, hence 130.
    Step();
    Input::Move({230, 90}, 2);
    EXPECT_THAT(Step(), ElementsAre("pinch 0", "turn 130"));
    EXPECT_GT(lastRotation, 0);  // clockwise
    Input::Release({230, 90}, 2);
    Step(2);
    Input::Press({100, 400}, 3);
    // Finger 3 forms a new pair with finger 1, which has stayed at (100, 100), so the distance is
    // 300.
    EXPECT_THAT(Step(), ElementsAre("start 300"));
}

TEST_F(TouchManagerTest, SpeedIsZeroWhileTheGameStandsStill) {
    Manager::RegisterMove(owner, Say("move"));
    Input::Press({100, 100});
    Step();
    Input::Move({130, 140});
    Step();
    // The way (30, 40) is 50 long and took 0.1 seconds, which gives 500; its direction is 30 / 50
    // = 0.6 along x.
    EXPECT_FLOAT_EQ(last.speed, 500);
    EXPECT_FLOAT_EQ(last.direction.x, 0.6f);
    // With a scale of 0 no game time passes between frames. The move is still reported, and its
    // speed has to be 0 rather than the result of a division by zero.
    Time::SetScale(0);
    Input::Move({100, 100});
    EXPECT_THAT(Step(), ElementsAre("move"));
    EXPECT_EQ(last.speed, 0);
}

TEST_F(TouchManagerTest, OnlyTheObjectThatIsHitFirstIsSelected) {
    auto* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->transform->SetPosition({0, 0, -10});
    SceneObject* card = SceneObject::Create("card");
    card->AddComponent<BoxCollider>();
    const Vector2 middle{360, 640};
    EXPECT_TRUE(Manager::IsSelected(middle, card->transform, camera));
    EXPECT_FALSE(Manager::IsSelected({0, 0}, card->transform, camera));
    SceneObject* badge = SceneObject::Create("badge", card->transform);
    // The badge's collider lies one unit nearer to the camera at z -10 than the centre of the
    // card, so it is hit first. A hit on a child does not count for its parent, and the card is no
    // longer selected.
    badge->AddComponent<SphereCollider>()->centre = {0, 0, -1};
    EXPECT_FALSE(Manager::IsSelected(middle, card->transform, camera));
    EXPECT_TRUE(Manager::IsSelected(middle, badge->transform, camera));
}

}  // namespace
