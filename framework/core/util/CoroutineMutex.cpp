/*
 * Keeps waiting locks in a queue of addresses whose front holds the mutex; Lock joins it and looks
 * once a frame whether removals have brought it to the front.
 */
#include "framework/core/util/CoroutineMutex.h"

#include <algorithm>

namespace ZLKIT::Common {

void CoroutineMutex::Add(const CoroutineLock& lockObj) {
    if (std::find(locks_.begin(), locks_.end(), &lockObj) == locks_.end()) locks_.push_back(&lockObj);
}

void CoroutineMutex::Remove(const CoroutineLock& lockObj) { std::erase(locks_, &lockObj); }

bool CoroutineMutex::TryLock(const CoroutineLock& lockObj) {
    // Refusing while others queue keeps a newcomer from overtaking them.
    if (!locks_.empty() && !IsActive(lockObj)) return false;
    Add(lockObj);
    return true;
}

Engine::Routine CoroutineLock::Lock() {
    mutex_->Add(*this);
    while (!mutex_->IsActive(*this)) co_await Engine::NextFrame{};
}

}  // namespace ZLKIT::Common
