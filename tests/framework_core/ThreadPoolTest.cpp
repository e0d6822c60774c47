/*
 * Runs small tasks on the worker pool and checks what comes back, in what order they run, and what
 * stopping does to them. Tasks go in through the static `Invoke`, although the pool is a component
 * that the fixture makes anew for each test. `Gate` holds a worker inside a task, so that the
 * numbers of running and waiting tasks are fixed while they are compared. Log text is collected in
 * `lines`, because a failing task is also reported there.
 */
#include "framework/core/thread/ThreadPool.h"

#include <gmock/gmock.h>

#include <future>

#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"

using Engine::Runtime;
using testing::HasSubstr;
using ZLKIT::Thread::AsyncResult;
using ZLKIT::Thread::ThreadPool;

namespace {

class ThreadPoolTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Log::SetListener([this](Engine::Log::Level, std::string_view text) { lines.emplace_back(text); });
        pool = Engine::SceneObject::Create("pool")->AddComponent<ThreadPool>();
    }
    // The listener points into this fixture, so it goes last: text logged during the shutdown
    // still finds `lines` alive.
    void TearDown() override {
        Runtime::Instance().Shutdown();
        Engine::Log::SetListener({});
    }
    // Spins without a time limit; a task that is dropped or lost would hang the test here instead
    // of failing it.
    template <class T>
    static void Await(const std::shared_ptr<AsyncResult<T>>& result) {
        while (!result->isCompleted()) std::this_thread::yield();
    }

    ThreadPool* pool;
    std::vector<std::string> lines;
};

// Work that shows that it runs, and goes on when it is let go.
struct Gate {
    // A promise can be fulfilled once and gives its future once, so a gate serves a single task.
    std::promise<void> entered, opened;
    std::function<void()> Work() {
        return [this] {
            entered.set_value();
            opened.get_future().wait();
        };
    }
    void AwaitEntry() { entered.get_future().wait(); }
};

TEST_F(ThreadPoolTest, HandsBackResultsAndFailures) {
    Runtime::Instance().Step(0.1f);
    EXPECT_FALSE(pool->IsStop());
    const auto text = ThreadPool::Invoke<std::string>([] { return "done"; });
    const auto failure = ThreadPool::Invoke<std::string>([]() -> std::string { throw std::runtime_error("no file"); });
    const auto oddFailure = ThreadPool::Invoke([] { throw 5; });
    Await(text);
    Await(failure);
    Await(oddFailure);
    EXPECT_EQ(text->result(), "done");
    EXPECT_FALSE(text->error());
    // A failed task leaves the default value as its result; the exception is found in `error()`.
    EXPECT_EQ(failure->result(), "");
    EXPECT_THROW(std::rethrow_exception(failure->error()), std::runtime_error);
    EXPECT_TRUE(oddFailure->error());
    EXPECT_THAT(lines, testing::Contains("[ThreadPool] : \nSource :runtime_error\nMessage :no file\n"));

    // The threads that failed go on.
    for (int i = 0; i < 8; ++i) Await(ThreadPool::Invoke([] {}));
}

TEST_F(ThreadPoolTest, RunsAsManyAsItHasThreadsOldestFirst) {
    pool->SetThreadsMax(2);
    Gate gates[2];
    std::mutex lock;
    std::vector<int> order;
    for (Gate& gate : gates) ThreadPool::Invoke(gate.Work());
    // Both workers must be inside their gates first. Otherwise a gate could still be queued and
    // the counts below would not be 2 and 4.
    for (Gate& gate : gates) gate.AwaitEntry();
    std::shared_ptr<AsyncResult<>> last;
    for (int i = 0; i < 4; ++i) {
        last = ThreadPool::Invoke([&, i] {
            const std::lock_guard guard(lock);
            order.push_back(i);
        });
    }
    EXPECT_EQ(pool->GetExecuteProcessNum(), 2);
    EXPECT_EQ(pool->GetWaitProcessNum(), 4u);
    EXPECT_FALSE(pool->IsProcessDone());
    gates[0].opened.set_value();  // the one free thread takes them in turn
    Await(last);
    EXPECT_THAT(order, testing::ElementsAre(0, 1, 2, 3));
    // Both gates live on this stack, so the second task has to end before the test returns.
    gates[1].opened.set_value();
    while (!pool->IsProcessDone()) std::this_thread::yield();
}

TEST_F(ThreadPoolTest, StoppingDropsWhatWaitsAndAwaitsWhatRuns) {
    pool->SetThreadsMax(1);
    Gate gate;
    const auto running = ThreadPool::Invoke(gate.Work());
    gate.AwaitEntry();
    const auto waiting = ThreadPool::Invoke([] {});
    // `Stop` blocks until the running task ends, so another thread has to open the gate. The pause
    // gives `Stop` time to begin while the task still runs.
    std::thread opener([&gate] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        gate.opened.set_value();
    });
    pool->Stop();
    opener.join();
    EXPECT_TRUE(running->isCompleted());
    EXPECT_FALSE(waiting->isCompleted());
    EXPECT_TRUE(pool->IsStop());

    pool->Restart();  // with the number of threads that a stopped pool has
    EXPECT_FALSE(pool->IsStop());
    // The task stays in the queue, since a restart alone brings no threads. Setting the maximum
    // while it waits logs one line, and after that tasks run again.
    ThreadPool::Invoke([] {});
    EXPECT_EQ(pool->GetWaitProcessNum(), 1u);
    EXPECT_TRUE(lines.empty());
    pool->SetThreadsMax(4);
    EXPECT_THAT(lines, testing::ElementsAre(HasSubstr("実行中の処理があります")));
    Await(ThreadPool::Invoke([] {}));
}

}  // namespace
