#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "framework/core/state/Singleton.h"
#include "framework/core/thread/AsyncResult.h"

namespace ZLKIT::Thread {

// Runs work beside the main thread, oldest first, on a fixed number of threads. It starts with its component's first
// frame: what was queued before is dropped, and said so in the log.
//
// Work may not touch the scene, nor capture a Ref: both belong to the main thread. Everything below is called there,
// too.
class ThreadPool : public Common::Singleton<ThreadPool> {
public:
    static constexpr int THREADPOOL_DEFAULT_THREADS_MAX = 4;

    // Queues the work and returns at once. The pool's component must exist.
    static std::shared_ptr<AsyncResult<>> Invoke(std::function<void()> method);
    // Invoke<std::string>([] { return ReadIt(); })
    template <class T>
    static std::shared_ptr<AsyncResult<T>> Invoke(std::function<T()> method) {
        auto result = std::make_shared<AsyncResult<T>>();
        Queue(result, [result, method = std::move(method)] { result->SetResult(method()); });
        return result;
    }

    // Stops the pool and starts it with so many threads.
    void SetThreadsMax(int threadsMax);
    void Restart() { SetThreadsMax(threadsMax_); }
    // Drops the work that waits, and returns when the work that runs has ended.
    void Stop();
    bool IsStop() const { return isStopped_; }

    int64_t GetExecuteProcessNum() const { return execProcessNum_; }
    size_t GetWaitProcessNum() const;
    bool IsProcessDone() const;

protected:
    void OnFirstFrame() override { SetThreadsMax(THREADPOOL_DEFAULT_THREADS_MAX); }
    void OnSingletonDestroy() override { Stop(); }
    void OnQuit() override { Stop(); }

private:
    using Work = std::function<void()>;

    // Runs the work so that its failure completes the result.
    static void Queue(std::shared_ptr<AsyncResult<>> result, Work work);
    void addMethod_(Work work);
    void RunWork();

    int threadsMax_ = 0;
    std::atomic<int64_t> execProcessNum_ = 0;
    std::vector<std::thread> thread_;
    bool isStopped_ = true;

    mutable std::mutex lockObject_;  // guards the two below
    std::deque<Work> methods_;
    bool threadStopFlag_ = false;
    std::condition_variable isWorkThere_;
};

}  // namespace ZLKIT::Thread
