#pragma once

#include <memory>
#include <vector>

#include "engine/object/Routine.h"

namespace ZLKIT::Common {

class CoroutineLock;

// Lets one routine at a time do something that takes several frames, in the order in which they asked.
class CoroutineMutex {
public:
    // The locks in their order; the first holds the mutex. One that is in the queue isn't added again.
    void Add(const CoroutineLock& lockObj);
    void Remove(const CoroutineLock& lockObj);
    bool IsActive(const CoroutineLock& lockObj) const { return !locks_.empty() && locks_.front() == &lockObj; }
    // Takes the mutex if it is free, or already held by this lock; otherwise the lock doesn't queue up.
    bool TryLock(const CoroutineLock& lockObj);

private:
    std::vector<const CoroutineLock*> locks_;
};

// One routine's claim on a mutex. It gives the mutex free when it goes out of scope:
//
//     CoroutineLock lock(mutex);
//     co_await lock.Lock();
class CoroutineLock {
public:
    explicit CoroutineLock(std::shared_ptr<CoroutineMutex> mutex) : mutex_(std::move(mutex)) {}
    CoroutineLock(const CoroutineLock&) = delete;
    CoroutineLock& operator=(const CoroutineLock&) = delete;
    ~CoroutineLock() { Dispose(); }

    // Ends when the lock holds the mutex, without waiting a frame if it is free. Whoever unlocks meanwhile must stop
    // this routine, too: it queues up only once.
    Engine::Routine Lock();
    bool TryLock() { return mutex_->TryLock(*this); }
    void Unlock() { mutex_->Remove(*this); }
    void Dispose() { Unlock(); }

private:
    std::shared_ptr<CoroutineMutex> mutex_;
};

}  // namespace ZLKIT::Common
