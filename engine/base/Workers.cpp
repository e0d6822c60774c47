#include "engine/base/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

namespace {

class Pool {
public:
    Pool() {
        constexpr unsigned kMost = 4;
        const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, kMost);
        for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this](std::stop_token stop) { Run(stop); });
    }

    void Add(std::function<void()> work) {
        const std::lock_guard guard(lock_);
        waiting_.push_back(std::move(work));
        hasWork_.notify_one();
    }

private:
    void Run(std::stop_token stop) {
        std::unique_lock guard(lock_);
        while (hasWork_.wait(guard, stop, [this] { return !waiting_.empty(); }) && !stop.stop_requested()) {
            const auto work = std::move(waiting_.front());
            waiting_.pop_front();
            guard.unlock();
            work();
            guard.lock();
        }
    }

    std::mutex lock_;
    std::condition_variable_any hasWork_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::jthread> threads_;  // last, so that they end first
};

}  // namespace

void Workers::Do(std::function<void()> work) {
    static Pool pool;
    pool.Add(std::move(work));
}

}  // namespace Engine
