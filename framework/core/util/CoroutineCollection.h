#pragma once

#include <memory>
#include <vector>

#include "framework/core/util/CoroutineEx.h"

namespace ZLKIT::Common {

// Several routines that are started, stopped and waited for together.
class CoroutineCollection {
public:
    using Member = std::shared_ptr<CoroutineEx<>>;

    const std::vector<Member>& coroutines() const { return coroutines_; }
    void Add(Member coroutine) { coroutines_.push_back(std::move(coroutine)); }
    // The first of several equal ones.
    void Remove(const Member& coroutine);
    void Clear() { coroutines_.clear(); }

    void StopAll();
    void StarAll();
    // Ends when none of those that are members at that moment is running. A stopped one counts as running. The
    // collection must live as long as the wait.
    Engine::Routine WaitForDone();

private:
    std::vector<Member> coroutines_;
};

}  // namespace ZLKIT::Common
