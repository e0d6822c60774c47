/*
 * Moves the machine by comparing two numbers: `set` changes only current_, and Change makes
 * previous_ follow it, running the old state's term and then the new state's init. proc settles
 * that first and then runs the current state's step. Run uses a state's value as the index of its
 * handlers.
 */
#include "framework/core/state/Mode.h"

#include <stdexcept>
#include <utility>

namespace ZLKIT::Common {

Mode::Mode(void* owner, const std::vector<Engine::StateHandlers>& handlers, const Engine::EnumInfo& enumType)
    : owner_(owner), handlers_(handlers), enumType_(enumType) {
    int32_t expected = 0;
    for (const auto& member : enumType.Members()) {
        if (member.value != expected++) {
            throw std::invalid_argument("the states of " + enumType.Name() + " do not count from 0 without a gap");
        }
    }
}

void Mode::proc() {
    Change();
    Run(current_, &Engine::StateHandlers::proc);
}

void Mode::term() {
    // Forgotten before its Term runs: a Term that drives this machine itself must not be run twice.
    const int32_t left = std::exchange(previous_, -1);
    Run(left, &Engine::StateHandlers::term);
}

void Mode::Change() {
    while (previous_ != current_) {
        term();
        // A Term may have entered a state itself; the loop then compares again.
        if (previous_ != -1 || current_ == -1) continue;
        // Marked as entered before its Init runs, so that a nested `init` or `proc` doesn't enter
        // it twice.
        previous_ = current_;
        if (enabledChangeStateLog) Engine::Log::Info(enumType_.Name() + ": " + getName(current_));
        Run(current_, &Engine::StateHandlers::init);
    }
}

void Mode::Run(int32_t state, Engine::StateHandlers::Step Engine::StateHandlers::*step) {
    if (state < 0 || state >= static_cast<int32_t>(handlers_.size())) return;
    if (const auto handler = handlers_[state].*step) handler(owner_);
}

}  // namespace ZLKIT::Common
