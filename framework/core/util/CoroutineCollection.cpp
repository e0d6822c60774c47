#include "framework/core/util/CoroutineCollection.h"

#include <algorithm>

namespace ZLKIT::Common {

void CoroutineCollection::Remove(const Member& coroutine) {
    const auto found = std::find(coroutines_.begin(), coroutines_.end(), coroutine);
    if (found != coroutines_.end()) coroutines_.erase(found);
}

void CoroutineCollection::StopAll() {
    for (const Member& member : coroutines_) member->Stop();
}

void CoroutineCollection::StarAll() {
    // A copy: a member that ends in its first step may have itself removed.
    for (const Member& member : std::vector(coroutines_)) member->Start();
}

Engine::Routine CoroutineCollection::WaitForDone() {
    const auto isRunning = [](const Member& member) { return member->keepWaiting(); };
    while (std::any_of(coroutines_.begin(), coroutines_.end(), isRunning)) co_await Engine::NextFrame{};
}

}  // namespace ZLKIT::Common
