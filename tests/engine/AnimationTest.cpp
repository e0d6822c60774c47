/*
 * Tests curves, easings and the two players, Animator with its states and Animation with its
 * clips. Make builds an object from a JSON template, Step moves the runtime on by an eighth of a
 * second unless told otherwise, and Block writes down each event it hears, so a test can compare
 * the calls with the time that has passed. The times in the templates are mostly multiples of that
 * step, which binary floats hold exactly, so many results can be compared without a tolerance.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

// Hears events in two ways: those with only an id arrive in OnAnimationEvent, and those with a
// method name reach the methods listed in ANIMATION_CALLS. These may take nothing, the id or the
// argument. RECORD makes heat reachable for a tween as Block.heat.
class Block : public Component, public AnimationListener {
public:
    std::vector<std::string> calls;
    float heat = 0;
    RECORD(Block, heat)

    void OnAnimationEvent(int id) override { calls.push_back(std::to_string(id)); }
    ANIMATION_CALLS(OnBroken, OnHit, OnSpawn)

private:
    void OnBroken() { calls.push_back("broken"); }
    void OnHit(int id) { calls.push_back("hit " + std::to_string(id)); }
    void OnSpawn(const std::string& what) { calls.push_back("spawn " + what); }
};

class AnimationTest : public testing::Test {
protected:
    void SetUp() override {
        Log::SetListener([](Log::Level, std::string_view) {});
    }
    void TearDown() override {
        // Shuts down while the log is still silenced; object_ must not be used after this.
        Runtime::Instance().Shutdown();
        Log::SetListener(nullptr);
    }
    // Only the latest object is remembered, and Calls reads from that one. A template with
    // animations gets an Animator even if its components don't name one.
    Animator* Make(std::string_view json) {
        object_ = Template::Parse(json, "test")->Instantiate();
        return object_->GetComponent<Animator>();
    }
    void Step(int times = 1, float seconds = 0.125f) {
        while (times-- > 0) Runtime::Instance().Step(seconds);
    }
    std::vector<std::string>& Calls() { return object_->GetComponent<Block>()->calls; }

    SceneObject* object_ = nullptr;
};

TEST(Curve, FollowsItsTangentsAndHoldsItsEnds) {
    // A key is time, value, incoming slope and outgoing slope. Between the two keys the slopes
    // -1.5 and -1.5 apply.
    const Curve curve{{0, 1, 0, -1.5f}, {1, 0, -1.5f, 0}};
    EXPECT_EQ(curve(-1), 1);
    EXPECT_EQ(curve(2), 0);
    // The Hermite weights at 0.25 are 0.84375 for the first value, 0.140625 for its slope and
    // -0.046875 for the second slope, which makes 0.703125. The two 0.15625 cancel out.
    EXPECT_NEAR(curve(0.25f), 0.15625f + 0.84375f - 1.5f * 0.140625f + 1.5f * 0.046875f - 0.15625f, 1e-5f);
    const float step = std::numeric_limits<float>::infinity();
    // An infinite slope makes a step: the value 3 holds right up to the next key.
    EXPECT_EQ((Curve{{0, 3, 0, step}, {1, 4, step, 0}}(0.99f)), 3);
    EXPECT_EQ(Curve()(1), 0);
}

TEST(Easing, StartsAtZeroAndEndsAtOne) {
    for (const auto& member : EnumInfoOf(Easing{}).Members()) {
        EXPECT_NEAR(Ease(static_cast<Easing>(member.value), 0), 0, 1e-5f) << member.name;
        EXPECT_NEAR(Ease(static_cast<Easing>(member.value), 1), 1, 1e-5f) << member.name;
    }
}

TEST_F(AnimationTest, PlaysStatesByTriggerAndReportsTheirEvents) {
    // damage gives no length, so it lasts until its last event at 0.5. The events are not written
    // in order of time; they are heard by time, and those at the same time as written.
    Animator* animator = Make(R"({ "name": "block", "components": { "Block": {} }, "animations": {
        "damage": { "events": [ { "time": 0.5, "method": "OnBroken" }, { "time": 0.25, "id": 3, "method": "OnHit" },
                                { "time": 0.25, "method": "OnSpawn", "argument": "dust" }, [0.5, 9] ], "next": "rest" },
        "rest": { "loops": true, "length": 0.25, "events": [[0, 1]] } } })");
    EXPECT_EQ(animator->CurrentState(), "");
    // With no state entered, the time counts as finished.
    EXPECT_EQ(animator->NormalisedTime(), 1);
    Step();
    animator->SetTrigger("damage");
    EXPECT_TRUE(animator->IsInTransition());
    // This step only enters the state, so the time is still 0 after it.
    Step();
    EXPECT_FALSE(animator->IsInTransition());
    EXPECT_TRUE(animator->IsInState("Base Layer.damage"));
    EXPECT_EQ(animator->NormalisedTime(), 0);
    Step(2);
    EXPECT_THAT(Calls(), ElementsAre("hit 3", "spawn dust"));
    EXPECT_EQ(animator->NormalisedTime(), 0.5f);
    Step(2);
    EXPECT_THAT(Calls(), ElementsAre("hit 3", "spawn dust", "broken", "9"));
    EXPECT_EQ(animator->CurrentState(), "rest");
    Calls().clear();
    // Half a second of a loop of 0.25: its event at 0 is heard at the start, at 0.25 and at 0.5.
    Step(4);
    EXPECT_THAT(Calls(), ElementsAre("1", "1", "1"));
}

TEST_F(AnimationTest, AnAnimationThatNobodyDrewStillEnds) {
    Animator* animator = Make(R"({ "components": { "Block": {}, "Animator": { "missing": { "win": [1, 0] } } } })");
    Animator::SetMissingEvents("confirm", {5});
    // None of these states is drawn. entry gives 2 and out gives 0 by themselves, win has its
    // events from the template, confirm from SetMissingEvents, and wave has none but ends all the
    // same.
    for (const char* trigger : {"entry", "win", "confirm", "wave", "out"}) {
        animator->SetTrigger(trigger);
        Step(4);
        EXPECT_TRUE(animator->IsInState(trigger));
        EXPECT_GE(animator->NormalisedTime(), 1);
    }
    EXPECT_THAT(Calls(), ElementsAre("2", "1", "0", "5", "0"));

    Calls().clear();
    animator->SetTrigger("entry");
    Step();
    // entry is left after a single step, yet its 2 must still be heard before the 0 of out.
    animator->SetTrigger("out");
    Step(6);
    EXPECT_THAT(Calls(), ElementsAre("2", "0")) << "code may wait for both";
}

TEST_F(AnimationTest, TweensGoFromWhereThingsAre) {
    Make(R"({ "size": [100, 100], "components": { "Block": {} },
        "animations": { "go": { "length": 1, "tweens": [
            { "target": "a", "property": "position", "to": [40, 20], "easing": "Linear" },
            { "target": "a", "property": "color", "from": "#000000", "to": "#FFFFFF", "length": 0.5, "easing": "Linear" },
            { "target": "a", "property": "rotation", "to": 10, "easing": "Linear" },
            { "target": "a", "property": "scale", "from": 0, "to": 2, "start": 0.5, "curve": [[0, 1], [1, 1]] },
            { "target": "a/b", "property": "active", "to": 0, "start": 1 },
            { "property": "Block.heat", "from": 1, "to": 3, "easing": "Linear" },
            { "property": "alpha", "to": 0, "easing": "Linear" } ] } },
        "children": [ { "name": "a", "at": [20, 0], "size": [5, 5], "rotation": 350, "components": { "Image": {} },
                        "children": [ { "name": "b" } ] } ] })");
    // Starts in the middle. A tween without a from takes the value it finds now but is then worked
    // out for the whole length, so the position at 0.75 is 20 + 20 * 0.75 = 35 and 0 + 20 * 0.75 =
    // 15.
    object_->GetComponent<Animator>()->Play("go", 0.5f);
    Step(1, 0.25f);  // at three quarters; what had no start of its own began at the half
    const Transform& a = *object_->transform->Find("a");
    EXPECT_EQ(a.AnchoredPosition(), (Vector2{35, 15}));
    EXPECT_EQ(a.gameObject->GetComponent<Image>()->GetColor(), (Color{1, 1, 1, 1}));
    // From 350 to 10 the short way is 20 degrees: 350 + 20 * 0.75 = 365, which is 5.
    EXPECT_NEAR(a.LocalAngles().z, 5, 1e-3);
    // The curve is 1 throughout, so the scale has its final value as soon as the tween starts.
    EXPECT_EQ(a.LocalScale().x, 2);
    EXPECT_EQ(object_->GetComponent<Block>()->heat, 2.5f);
    // The template has no CanvasGroup; the alpha tween brings it along.
    EXPECT_EQ(object_->GetComponent<CanvasGroup>()->alpha, 0.25f);
    EXPECT_TRUE(a.Find("b")->gameObject->IsActiveSelf());
    Step(1, 0.25f);
    EXPECT_FALSE(a.Find("b")->gameObject->IsActiveSelf());
}

TEST_F(AnimationTest, ANewObjectIsNeverSeenBeforeItsFirstAnimation) {
    Animator* animator = Make(R"({ "animations": { "entry": { "length": 1, "events": [[0, 4]], "tweens": [
        { "property": "scale", "from": 0, "to": 1 } ] } }, "components": { "Block": {} } })");
    animator->SetTrigger("entry");
    // No step has run yet, but the first pose is already applied, or the object would show at full
    // size for a frame. The event at 0 waits for the step.
    EXPECT_EQ(object_->transform->LocalScale().x, 0);
    EXPECT_THAT(Calls(), ElementsAre());
    Step();
    EXPECT_THAT(Calls(), ElementsAre("4"));
}

TEST_F(AnimationTest, AnAnimationThatSwitchesItsOwnObjectOffIsHeardToItsEnd) {
    Animator* animator =
        Make(R"({ "components": { "Block": {} }, "animations": { "out": { "events": [[0.25, 0]], "tweens": [
        { "property": "active", "to": 0, "start": 0.25 } ] } } })");
    animator->SetTrigger("out");
    // The event and the switching off fall on the same moment, 0.25, and the event must not be
    // lost.
    Step(2);
    EXPECT_THAT(Calls(), ElementsAre("0"));
    EXPECT_FALSE(object_->IsActive());
    object_->SetActive(true);
    // Switching the object off makes the Animator forget its state, so it does not go on with out.
    EXPECT_EQ(animator->CurrentState(), "");
}

TEST_F(AnimationTest, ParametersHoldStatesAndTransitionsChoose) {
    Animator* animator = Make(R"({ "components": { "Animator": { "start": "idle", "transitions": [
            { "from": "idle", "trigger": "go", "when": { "side": 2 }, "to": "right" },
            { "from": "idle", "trigger": "go", "to": "left" },
            { "when": { "done": 1 }, "to": "end" } ] } },
        "animations": { "idle": {}, "aura": {}, "left": {}, "right": {}, "end": {} } })");
    EXPECT_EQ(animator->CurrentState(), "idle");
    const auto stateAfterStep = [&] {
        Step();
        return animator->CurrentState();
    };
    // aura is also the name of a state, which holds for as long as the parameter is true.
    animator->SetBool("aura", true);
    EXPECT_EQ(stateAfterStep(), "aura");
    animator->SetTrigger("go");  // can't be taken here and waits
    EXPECT_EQ(stateAfterStep(), "aura");
    animator->SetBool("aura", false);
    animator->SetInteger("side", 2);
    // This step goes back to idle. The next one takes the waiting trigger, and with side at 2 the
    // first transition fits.
    Step();
    EXPECT_EQ(stateAfterStep(), "right");
    animator->CrossFade("idle", 0.5f);
    // A CrossFade too changes the state only with the next step.
    EXPECT_EQ(animator->CurrentState(), "right");
    Step();
    animator->SetInteger("side", 1);
    // side is now 1, so the first transition is passed over and the one without a condition is
    // taken.
    animator->SetTrigger("go");
    EXPECT_EQ(stateAfterStep(), "left");
    // This transition names neither a state nor a trigger, so it applies from left as well, and
    // true counts as 1.
    animator->SetBool("done", true);
    EXPECT_EQ(stateAfterStep(), "end");
}

TEST_F(AnimationTest, FollowsTheClockItIsGiven) {
    Animator* animator = Make(R"({ "components": { "Animator": {} }, "animations": { "go": { "length": 1 } } })");
    Time::SetScale(0);
    animator->Play("go");
    Step(2);
    EXPECT_EQ(animator->NormalisedTime(), 0);
    animator->usesUnscaledTime = true;
    animator->speed = 2;
    // Two steps of 0.125 at double speed are 0.5 of a length of 1, although the scale is still 0.
    Step(2);
    EXPECT_EQ(animator->NormalisedTime(), 0.5f);
}

TEST_F(AnimationTest, ClipsPlayByName) {
    Make(
        R"({ "components": { "Block": {}, "Animation": { "clips": { "light": { "length": 0.25, "events": [[0.25, 3]] }, "dark": { "loops": true, "length": 1 } } } } })");
    auto* animation = object_->GetComponent<Animation>();
    // The first clip plays without being asked to.
    EXPECT_TRUE(animation->IsPlaying("light"));
    Step(2);
    EXPECT_FALSE(animation->IsPlaying());
    EXPECT_THAT(Calls(), ElementsAre("3"));
    EXPECT_TRUE(animation->Play("dark"));
    // This is two and a half times the length of dark, so only the loop keeps it enabled.
    Step(20);
    EXPECT_TRUE(animation->State("dark")->isEnabled);
    EXPECT_FALSE(animation->Play("grey"));
}

}  // namespace

// Makes the name Block known to the templates above.
REGISTER_COMPONENT(Block)
