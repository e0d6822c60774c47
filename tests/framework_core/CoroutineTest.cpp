/*
 * Runs the coroutine helpers on the engine's runtime, which the fixture advances by hand, 0.1
 * seconds a frame. Small routines are started on the component `host`; the tests let frames pass
 * and compare counters, handle states and the log lines that the listener gathers. A routine runs
 * up to its first wait as soon as it is started, so some expectations hold before any Step. The
 * runtime is shut down after every test, so that one test's routines don't run on into the next.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "framework/core/util/CoroutineCollection.h"
#include "framework/core/util/CoroutineEx.h"
#include "framework/core/util/CoroutineMutex.h"

using namespace ZLKIT::Common;
using Engine::NextFrame;
using Engine::Ref;
using Engine::Routine;
using Engine::SceneObject;
using Engine::Value;
using testing::ElementsAre;

namespace {

class Host : public Engine::Component {};

class CoroutineTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Log::SetListener([this](Engine::Log::Level, std::string_view text) { lines.emplace_back(text); });
        host = SceneObject::Create("host")->AddComponent<Host>();
    }
    // The listener holds `this`, so it must be gone before the fixture is. It goes last so that
    // lines logged during the shutdown still have a place to go.
    void TearDown() override {
        Engine::Runtime::Instance().Shutdown();
        Engine::Log::SetListener({});
    }
    void Step() { Engine::Runtime::Instance().Step(0.1f); }

    Ref<Host> host;
    std::vector<std::string> lines;
};

Routine EndAtOnce() { co_return; }

Routine Fail() {
    // The co_return behind the throw is never reached, but it makes this a coroutine. Without it
    // the exception would leave the call to Fail() itself instead of a step of the routine.
    throw std::runtime_error("broken");
    co_return;
}

// Fails by yielding an exception as its value instead of throwing it. The counter shows whether
// anybody stepped the routine on after that.
Routine HandOutFailure(int* steps) {
    co_yield Value(std::make_exception_ptr(std::runtime_error("handed out")));
    ++*steps;
}

// Counts before it waits: with 4 frames, `steps` is 1 right after the start and 4 after three more
// steps, and the step after that ends the routine.
Routine Wait(int frames, int* steps) {
    for (int i = 0; i < frames; ++i) {
        ++*steps;
        co_await NextFrame{};
    }
}

Routine HandOut(int frames, Value value) {
    for (int i = 0; i < frames; ++i) co_await NextFrame{};
    co_yield value;
    ADD_FAILURE() << "stepped after its result";
}

TEST_F(CoroutineTest, ARoutineThatEndsInItsFirstStepStillDestroysItsObject) {
    // The plus turns both lambdas into plain function pointers of one type; otherwise they
    // couldn't share an initializer list.
    for (const auto& make : {+[] { return EndAtOnce(); }, +[] { return Fail(); }}) {
        const Ref<Host> component = SceneObject::Create("a")->AddComponent<Host>();
        const auto handle = CoroutineExtension::StartCoroutineExAutoDestroy(component, make());
        EXPECT_FALSE(handle->keepWaiting());
        Step();
        EXPECT_FALSE(component);
    }
}

TEST_F(CoroutineTest, AFailureIsReportedOnce) {
    int steps = 0, errors = 0, finishes = 0;
    const auto start = [&](Routine routine) {
        return CoroutineExtension::StartCoroutineEx(
            host, std::move(routine), [&] { ++finishes; }, [&](const std::exception_ptr&) { ++errors; });
    };
    const auto thrown = start(Fail());
    EXPECT_TRUE(thrown->error());
    // A routine that failed is not done, so callers have to look at error() as well.
    EXPECT_FALSE(thrown->isDone());
    start(HandOutFailure(&steps));
    for (int i = 0; i < 3; ++i) Step();
    // Starting a failed routine again must not report it a second time: the two errors are one
    // from each routine.
    thrown->Start();
    EXPECT_EQ(errors, 2);
    EXPECT_EQ(finishes, 0);
    EXPECT_EQ(steps, 0);
    EXPECT_THAT(lines, ElementsAre("broken", "handed out"));
}

TEST_F(CoroutineTest, DeliversTheFirstValueAsTheResult) {
    std::vector<int> results;
    const auto add = [&results](int result) { results.push_back(result); };
    CoroutineExtension::StartCoroutineEx<int>(host, HandOut(3, Value(7)), add);
    // A null value counts as a result and arrives as the int's default, 0. It comes before the 7,
    // though it was started later, because HandOut(0, ...) yields in its first step.
    const auto empty = CoroutineExtension::StartCoroutineEx<int>(host, HandOut(0, CoroutineEx<>::Null), add);
    EXPECT_TRUE(empty->isDone());
    Step();
    Step();
    EXPECT_THAT(results, ElementsAre(0));
    Step();
    EXPECT_THAT(results, ElementsAre(0, 7));

    // A value of the wrong type and an end without a value are both logged, not thrown. These two
    // handles are dropped, yet their routines still run.
    CoroutineExtension::StartCoroutineEx<std::string>(host, HandOut(0, Value(5)));
    CoroutineExtension::StartCoroutineEx<int>(host, EndAtOnce());
    EXPECT_THAT(lines, ElementsAre("[Coroutine] Response \"5\" is not \"String\"", "[Coroutine] No Response."));
}

TEST_F(CoroutineTest, PausesAndGoesOnWhereItWas) {
    int steps = 0;
    const auto handle = CoroutineExtension::StartCoroutineEx(host, Wait(4, &steps));
    Step();
    handle->Stop();
    Step();
    Step();
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(handle->keepWaiting());
    // Start goes on at once, without waiting for a frame: the count was 2 when it was stopped, and
    // is 3 before the next Step.
    handle->Start();
    EXPECT_EQ(steps, 3);
    handle->Start();  // one runner at most, however often it is started
    EXPECT_EQ(steps, 4);
    Step();
    EXPECT_TRUE(handle->isDone());
}

// Waits in one of two ways: by yielding the other handle as a value, or by awaiting its Wait().
// The shared pointer is taken by value, so the routine's frame keeps the other one alive.
Routine WaitFor(std::shared_ptr<CoroutineEx<>> other, bool handsOut, std::string* log) {
    if (handsOut) {
        co_yield Value(other);
    } else {
        co_await other->Wait();
    }
    *log += other->isDone() ? "done " : "early ";
}

TEST_F(CoroutineTest, WaitsForOthers) {
    int steps = 0;
    std::string log;
    const auto slow = CoroutineExtension::StartCoroutineEx(host, Wait(3, &steps));
    CoroutineExtension::StartCoroutineEx(host, WaitFor(slow, true, &log));
    host->StartRoutine(WaitFor(slow, false, &log));
    CoroutineCollection both;
    both.Add(slow);
    both.Add(CoroutineExtension::StartCoroutineEx(host, Wait(1, &steps)));
    const auto all = CoroutineExtension::StartCoroutineEx(host, both.WaitForDone());
    // Pausing the members doesn't count as finishing them, so `slow`'s two waiters and `all` are
    // still waiting after five frames.
    both.StopAll();
    for (int i = 0; i < 5; ++i) Step();
    EXPECT_EQ(log, "");
    EXPECT_TRUE(all->keepWaiting());
    both.StarAll();
    for (int i = 0; i < 5; ++i) Step();
    EXPECT_EQ(log, "done done ");
    EXPECT_TRUE(all->isDone());
    EXPECT_FALSE(CoroutineCollection().WaitForDone().Step());
}

// Writes its name twice with a frame between, so two holders at once would show up as mixed
// letters. There is no Unlock here: the mutex passes on when the local lock goes with the routine.
Routine UseInTurn(std::shared_ptr<CoroutineMutex> mutex, std::string name, std::string* log) {
    CoroutineLock lock(mutex);
    co_await lock.Lock();
    *log += name;
    co_await NextFrame{};
    *log += name;
}

TEST_F(CoroutineTest, TheMutexServesInOrderAndSurvivesStoppedRoutines) {
    const auto mutex = std::make_shared<CoroutineMutex>();
    std::string log;
    host->StartRoutine(UseInTurn(mutex, "a", &log));
    EXPECT_EQ(log, "a");
    Engine::RoutineHandle stopped = host->StartRoutine(UseInTurn(mutex, "b", &log));
    host->StartRoutine(UseInTurn(mutex, "c", &log));
    // "b" is stopped while it queues behind "a". Its place in the queue must not keep "c" from its
    // turn.
    stopped.Stop();
    for (int i = 0; i < 4; ++i) Step();
    EXPECT_EQ(log, "aacc");

    CoroutineLock first(mutex), second(mutex);
    EXPECT_TRUE(first.TryLock());
    EXPECT_TRUE(first.TryLock());
    EXPECT_FALSE(second.TryLock());
    // `second` holds nothing, so this has nothing to give up. One Unlock of `first` then frees the
    // mutex, though it was locked twice: holds aren't counted.
    second.Unlock();
    first.Unlock();
    EXPECT_TRUE(second.TryLock());
}

TEST_F(CoroutineTest, ChildComponentsAreNamedAfterTheirClass) {
    Host* child = CoroutineExtension::CreateChildComponent<Host>(host);
    EXPECT_EQ(child->gameObject->name, "Host");
    EXPECT_EQ(child->transform->Parent(), host->transform);
}

}  // namespace
