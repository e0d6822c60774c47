/*
 * Hands work to a set of threads through one queue under one lock. Queue wraps each piece so that
 * a throw is logged and still completes its result, addMethod_ appends it and wakes a thread, and
 * RunWork takes pieces from the front until Stop raises the flag. SetThreadsMax goes through Stop,
 * so the old threads have ended before new ones start.
 */
#include "framework/core/thread/ThreadPool.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/util/Describe.h"

namespace ZLKIT::Thread {

namespace {

// An exception_ptr shows its type only when rethrown; something thrown that is no std::exception
// leaves the source empty.
void LogFailure(const std::exception_ptr& error) {
    const std::type_info* type = nullptr;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        type = &typeid(exception);
    } catch (...) {
    }
    Engine::Log::Fault(Engine::Format("[ThreadPool] : \nSource :{0}\nMessage :{1}\n",
                                      {type ? Common::ShortTypeName(*type) : "", Common::ExceptionText(error)}));
}

}  // namespace

std::shared_ptr<AsyncResult<>> ThreadPool::Invoke(std::function<void()> method) {
    auto result = std::make_shared<AsyncResult<>>();
    Queue(result, [result, method = std::move(method)] {
        method();
        result->Complete();
    });
    return result;
}

void ThreadPool::Queue(std::shared_ptr<AsyncResult<>> result, Work work) {
    if (!Instance()) throw std::logic_error("work was queued without a thread pool");
    Instance()->addMethod_([result = std::move(result), work = std::move(work)] {
        try {
            work();
        } catch (...) {
            LogFailure(std::current_exception());
            result->Complete(std::current_exception());
        }
    });
}

void ThreadPool::addMethod_(Work work) {
    const std::lock_guard lock(lockObject_);
    methods_.push_back(std::move(work));
    isWorkThere_.notify_one();
}

void ThreadPool::RunWork() {
    for (;;) {
        Work work;
        {
            std::unique_lock lock(lockObject_);
            isWorkThere_.wait(lock, [this] { return threadStopFlag_ || !methods_.empty(); });
            if (threadStopFlag_) return;
            // Counted under the same lock that guards taking it, so that IsProcessDone can't find
            // the work neither waiting nor running.
            ++execProcessNum_;
            work = std::move(methods_.front());
            methods_.pop_front();
        }
        work();
        work = nullptr;  // what it captured ends before the work counts as done
        --execProcessNum_;
    }
}

void ThreadPool::SetThreadsMax(int threadsMax) {
    if (!IsProcessDone()) {
        Engine::Log::Error("[ThreadPool] : 実行中の処理があります。実行を強制停止します。");
    }
    Stop();
    // The count came by value, so Restart keeps it though Stop has just set threadsMax_ to 0.
    threadsMax_ = threadsMax;
    isStopped_ = false;
    for (int i = 0; i < threadsMax; ++i) thread_.emplace_back([this] { RunWork(); });
}

void ThreadPool::Stop() {
    // Waiting work is moved out here and destroyed only on return, so that nothing it captured
    // ends while the lock is held.
    std::deque<Work> dropped;
    {
        const std::lock_guard lock(lockObject_);
        threadStopFlag_ = true;
        dropped.swap(methods_);
        isWorkThere_.notify_all();
    }
    for (std::thread& thread : thread_) thread.join();
    thread_.clear();
    threadsMax_ = 0;
    isStopped_ = true;
    threadStopFlag_ = false;  // nobody else is left to see it
}

size_t ThreadPool::GetWaitProcessNum() const {
    const std::lock_guard lock(lockObject_);
    return methods_.size();
}

bool ThreadPool::IsProcessDone() const {
    const std::lock_guard lock(lockObject_);
    return execProcessNum_ <= 0 && methods_.empty();
}

}  // namespace ZLKIT::Thread

REGISTER_COMPONENT(ZLKIT::Thread::ThreadPool)
