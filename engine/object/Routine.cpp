/*
 * Steps a chain of routines that await each other. Only the outermost is stepped from outside; it
 * remembers the innermost, where the next step goes on.
 */
#include "engine/object/Routine.h"

namespace Engine {

std::coroutine_handle<> Routine::promise_type::Return::await_suspend(Handle ended) noexcept {
    promise_type& promise = ended.promise();
    if (!promise.caller) return std::noop_coroutine();
    // The caller goes on within the same step, so an inner routine's end costs no frame.
    promise.outermost->innermost = promise.caller;
    return promise.caller;
}

bool Routine::Step() {
    if (!IsRunning()) return false;
    promise_type& promise = handle_.promise();
    promise.yielded = {};
    (promise.innermost ? promise.innermost : handle_).resume();
    if (!handle_.done()) return true;
    // Taken out as it is thrown, so it is reported once.
    if (promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
    return false;
}

const Yielded& Routine::LastYield() const {
    static const Yielded nothing;
    return handle_ ? handle_.promise().yielded : nothing;
}

}  // namespace Engine
