#include <gmock/gmock.h>

#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "engine/object/SceneObject.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> calls;

class Watcher : public Component {
public:
    std::string id;
    void Say(const std::string& what) { calls.push_back(id + what); }
    void OnCreate() override { Say("create"); }
    void OnEnable() override { Say("enable"); }
    void OnFirstFrame() override { Say("first"); }
    void OnFrame() override { Say("frame"); }
    void OnLateFrame() override { Say("late"); }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
};

class SceneTest : public testing::Test {
protected:
    void SetUp() override { calls.clear(); }
    void TearDown() override { Runtime::Instance().Shutdown(); }
    void Step(float seconds = 0.1f) { Runtime::Instance().Step(seconds); }
};

Routine Count(int* steps) {
    for (;;) {
        ++*steps;
        co_await NextFrame{};
    }
}

Routine Inner(std::vector<std::string>* log) {
    log->push_back("in");
    co_await Seconds{0.15f};
    log->push_back("out");
}

Routine Outer(std::vector<std::string>* log) {
    co_await Inner(log);
    log->push_back("after");
}

TEST_F(SceneTest, HooksFollowTheObjectsLife) {
    SceneObject* object = SceneObject::Create("a");
    const Ref<Watcher> watcher = object->AddComponent<Watcher>();
    Step();
    object->SetActive(false);
    Step();
    object->SetActive(true);
    SceneObject::Destroy(object);
    EXPECT_TRUE(watcher);
    Step();
    EXPECT_FALSE(watcher);
    EXPECT_THAT(calls, ElementsAre("create", "enable", "first", "frame", "late", "disable", "enable", "frame", "late",
                                   "disable", "destroy"));
    EXPECT_EQ(Runtime::Instance().ObjectCount(), 0u);
}

TEST_F(SceneTest, ComponentsOfAnInactiveObjectAreCreatedWhenItWakes) {
    SceneObject* object = SceneObject::Create("a");
    object->SetActive(false);
    object->AddComponent<Watcher>();
    Step();
    EXPECT_TRUE(calls.empty());
    object->SetActive(true);
    EXPECT_THAT(calls, ElementsAre("create", "enable"));
}

TEST_F(SceneTest, RoutinesStepAtOnceNestAndDieWithTheirComponent) {
    auto* component = SceneObject::Create("a")->AddComponent<Watcher>();
    std::vector<std::string> log;
    int steps = 0;
    component->StartRoutine(Outer(&log));
    EXPECT_THAT(log, ElementsAre("in"));
    RoutineHandle counting = component->StartRoutine(Count(&steps));
    EXPECT_EQ(steps, 1);
    Step();
    EXPECT_THAT(log, ElementsAre("in"));
    Step();
    EXPECT_THAT(log, ElementsAre("in", "out", "after"));
    EXPECT_EQ(steps, 3);
    SceneObject::Destroy(component);
    Step();
    Step();
    EXPECT_EQ(steps, 4);
    EXPECT_FALSE(counting.IsRunning());
}

TEST_F(SceneTest, ALambdaRoutineKeepsWhatItCaptured) {
    auto* component = SceneObject::Create("a")->AddComponent<Watcher>();
    std::string result;
    component->StartRoutine(
        [text = std::string("a text too long to live inside the string object"), &result]() -> Routine {
            co_await NextFrame{};
            result = text;
        });
    Step();
    EXPECT_EQ(result, "a text too long to live inside the string object");
}

TEST_F(SceneTest, RectanglesHangOnTheirParents) {
    SceneObject* panel = SceneObject::Create("panel");
    panel->transform->SetSize({200, 100});
    SceneObject* child = SceneObject::Create("child", panel->transform);
    child->transform->SetAnchors({0, 0}, {1, 0.5f});
    child->transform->SetOffsets({10, 0}, {-10, 0});
    EXPECT_EQ(child->transform->Size(), (Vector2{180, 50}));
    EXPECT_EQ(Vector2(child->transform->Position()), (Vector2{0, -25}));
    panel->transform->SetSize({400, 100});
    EXPECT_EQ(child->transform->Size(), (Vector2{380, 50}));

    panel->transform->SetLocalAngles({0, 0, 90});
    SceneObject* moved = SceneObject::Create("moved", panel->transform);
    moved->transform->SetPosition({30, 40});
    moved->transform->SetParent(nullptr);
    EXPECT_NEAR(moved->transform->Position().x, 30, 1e-3);
    EXPECT_NEAR(moved->transform->Position().y, 40, 1e-3);
}

TEST_F(SceneTest, MovingUnderASleepingParentSleepsAndMovingOutWakes) {
    SceneObject* asleep = SceneObject::Create("asleep");
    asleep->SetActive(false);
    SceneObject* object = SceneObject::Create("a");
    object->AddComponent<Watcher>();
    object->transform->SetParent(asleep->transform);
    EXPECT_FALSE(object->IsActive());
    object->transform->SetParent(nullptr, false);
    EXPECT_THAT(calls, ElementsAre("create", "enable", "disable", "enable"));
}

}  // namespace
