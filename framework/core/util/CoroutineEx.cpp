/*
 * Drives a routine step by step from a second one, the core, which the engine runs on the
 * component. Start makes a new core; each step may end the routine, fail it or hand out a value,
 * and the core then waits as that value asks. State lives in the handle, so a new core goes on
 * with the same routine. Once a step has set isDone_ or error_, End reports it and no further step
 * runs.
 */
#include "framework/core/util/CoroutineEx.h"

#include <stdexcept>
#include <string>

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace ZLKIT::Common {

namespace {

// Gives the value's text if it holds one of the Plain types, otherwise its type name: an int32_t
// of 5 gives "5".
template <class... Plain>
std::string TextOf(const Engine::Value& value) {
    std::string text = value.TypeName();
    const auto useIf = [&text](const auto& plain) {
        if (plain) text = Engine::FormatArgument(*plain).Text();
    };
    (useIf(value.As<Plain>()), ...);
    return text;
}

}  // namespace

const std::shared_ptr<NULL_RESULT> CoroutineEx<void>::Null = std::make_shared<NULL_RESULT>();

void CoroutineEx<void>::FailWithoutResponse() { throw std::logic_error("[Coroutine] No Response."); }

void CoroutineEx<void>::FailWithWrongResponse(const Engine::Value& value, const std::type_info& expected) {
    throw std::logic_error("[Coroutine] Response \"" +
                           TextOf<bool, int32_t, int64_t, float, double, std::string>(value) + "\" is not \"" +
                           ShortTypeName(expected) + "\"");
}

void CoroutineEx<void>::Start() {
    isStopped_ = false;
    // During a step the core is still on the stack and goes on by itself once the flag is cleared;
    // a second core would step the same routine.
    if (isStepping_ || !component_) return;
    running_.Stop();
    running_ = component_->StartRoutine(coroutineExCore_(shared_from_this()));
}

void CoroutineEx<void>::Stop() {
    isStopped_ = true;
    // A step that stops its own routine only leaves the flag; the core sees it when the step
    // returns.
    if (!isStepping_) running_.Stop();
}

Engine::Routine CoroutineEx<void>::WaitFor(std::shared_ptr<CoroutineEx> handle) {
    while (handle->keepWaiting()) co_await Engine::NextFrame{};
}

// What the engine runs. It is made anew by each Start, while the caller's routine stays in the handle.
Engine::Routine CoroutineEx<void>::coroutineExCore_(std::shared_ptr<CoroutineEx> handle) {
    using Kind = Engine::Yielded::Kind;
    while (handle->keepWaiting()) {
        handle->StepRoutine();
        // Looked at before the stop flag, so a routine that stops itself in its last step still
        // reports its end.
        if (!handle->keepWaiting()) {
            handle->End();
            co_return;
        }
        if (handle->isStopped_) co_return;

        const Engine::Yielded yielded = handle->routine_.LastYield();
        if (yielded.kind == Kind::Seconds) {
            co_await Engine::Seconds{yielded.seconds};
        } else if (yielded.kind == Kind::RealSeconds) {
            co_await Engine::RealSeconds{yielded.seconds};
        } else if (yielded.kind == Kind::EndOfFrame) {
            co_await Engine::EndOfFrame{};
        } else if (const auto other = yielded.value.As<CoroutineEx>()) {
            // Wait looks only at whether the other one is done or has failed, so its failure isn't
            // passed on to this routine.
            co_await other->Wait();
        } else {
            co_await Engine::NextFrame{};
        }
    }
}

void CoroutineEx<void>::StepRoutine() {
    isStepping_ = true;
    try {
        if (!routine_.Step()) {
            OnRoutineEnd();
        } else if (const Engine::Value value = routine_.LastYield().value) {
            // Rethrown so that a failure handed out lands in the same catch as one that is thrown.
            // An empty exception_ptr goes on to OnValue.
            if (const auto failure = value.As<std::exception_ptr>(); failure && *failure)
                std::rethrow_exception(*failure);
            // Another handle is something to wait for, not a result, so the core deals with it.
            if (!value.As<CoroutineEx>()) OnValue(value);
        }
    } catch (...) {
        error_ = std::current_exception();
    }
    isStepping_ = false;
}

void CoroutineEx<void>::End() {
    routine_ = {};
    if (error_) {
        Engine::Log::Fault(ExceptionText(error_));
        if (onError_) onError_(error_);
    }
    // An error is never joined by isDone_, because the hooks set that flag last; so either
    // onError_ or Finish is called, not both.
    if (isDone_) Finish();
    if (autoDestroy && component_) Engine::SceneObject::Destroy(component_->gameObject);
}

void CoroutineExtension::Begin(CoroutineEx<>& handle, Engine::Component* component, Engine::Routine routine,
                               bool autoDestroy) {
    handle.component_ = component;
    handle.routine_ = std::move(routine);
    // Before the first step, in which the routine may end.
    handle.autoDestroy = autoDestroy;
    handle.Start();
    handle.coroutine_ = handle.running_;
}

}  // namespace ZLKIT::Common
