#pragma once

#include <exception>
#include <mutex>
#include <utility>

namespace ZLKIT::Thread {

// What becomes of work that was handed to the thread pool. The main thread polls it; once completed it stays so.
template <class T = void>
class AsyncResult;

template <>
class AsyncResult<void> {
public:
    // The work has ended, well or not: ask `error` before relying on it. Work that a stopping pool drops never
    // completes.
    bool isCompleted() const {
        const std::lock_guard lock(lock_);
        return isCompleted_;
    }
    // What the work threw; empty while it runs and when it went well.
    std::exception_ptr error() const {
        const std::lock_guard lock(lock_);
        return error_;
    }

    // For the thread pool, once.
    void Complete(std::exception_ptr error = nullptr) {
        const std::lock_guard lock(lock_);
        error_ = std::move(error);
        isCompleted_ = true;
    }

protected:
    mutable std::mutex lock_;
    bool isCompleted_ = false;
    std::exception_ptr error_;
};

template <class T>
class AsyncResult : public AsyncResult<void> {
public:
    // What the work returned; an empty T until then, and when it failed.
    const T& result() const {
        static const T none{};
        const std::lock_guard lock(lock_);
        return isCompleted_ ? result_ : none;
    }

    void SetResult(T value) {
        const std::lock_guard lock(lock_);
        result_ = std::move(value);
        isCompleted_ = true;
    }

private:
    T result_{};
};

}  // namespace ZLKIT::Thread
