#pragma once

#include <coroutine>
#include <exception>
#include <utility>

#include "engine/base/Value.h"

namespace Engine {

// What a routine may wait for, besides another routine.
struct NextFrame {};
struct EndOfFrame {};  // after the frame has been drawn
struct Seconds {
    float seconds;
};  // of game time, which the time scale stretches
struct RealSeconds {
    float seconds;
};  // of unscaled time

// What a routine last stopped for.
struct Yielded {
    enum class Kind : uint8_t { Nothing, EndOfFrame, Seconds, RealSeconds, Value };
    Kind kind = Kind::Nothing;
    float seconds = 0;
    Value value;
};

// A function that takes several frames: a coroutine that is stepped once per frame by whoever runs it (a component, a
// scene, a test). `co_await NextFrame{}`, `co_await Seconds{0.5f}`, `co_await Other()`.
// It takes its arguments by value, since the caller's may be gone at the next step.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle_(handle) {}
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    // Runs to the next wait. False when the routine has ended. What the routine throws comes out here and ends it.
    bool Step();
    bool IsRunning() const { return handle_ && !handle_.done(); }
    const Yielded& LastYield() const;

    // `co_await Other()`: runs the other routine inside this one. Its first step follows at once.
    struct Inner;
    Inner operator co_await() &&;

private:
    Handle handle_;
};

struct Routine::promise_type {
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }

    struct Return {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    Return final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    std::suspend_always await_transform(NextFrame) { return Stop({}); }
    std::suspend_always await_transform(EndOfFrame) { return Stop({Yielded::Kind::EndOfFrame, 0, {}}); }
    std::suspend_always await_transform(Seconds wait) { return Stop({Yielded::Kind::Seconds, wait.seconds, {}}); }
    std::suspend_always await_transform(RealSeconds wait) {
        return Stop({Yielded::Kind::RealSeconds, wait.seconds, {}});
    }
    Routine&& await_transform(Routine&& inner) { return std::move(inner); }
    // Hands a value to whoever steps the routine.
    std::suspend_always yield_value(Value value) { return Stop({Yielded::Kind::Value, 0, std::move(value)}); }

    std::suspend_always Stop(Yielded what) {
        outermost->yielded = std::move(what);
        return {};
    }

    promise_type* outermost = this;  // the routine that is stepped from outside
    Handle innermost;                // in the outermost: where its next step goes on, when not in itself
    Handle caller;                   // who awaits this one
    Yielded yielded;                 // in the outermost
    std::exception_ptr error;
};

struct Routine::Inner {
    Routine routine;

    bool await_ready() const { return !routine.IsRunning(); }
    std::coroutine_handle<> await_suspend(Handle caller) {
        promise_type& inner = routine.handle_.promise();
        inner.caller = caller;
        inner.outermost = caller.promise().outermost;
        inner.outermost->innermost = routine.handle_;
        return routine.handle_;
    }
    void await_resume() const {
        if (routine.handle_ && routine.handle_.promise().error) std::rethrow_exception(routine.handle_.promise().error);
    }
};

inline Routine::Inner Routine::operator co_await() && { return {std::move(*this)}; }

}  // namespace Engine
