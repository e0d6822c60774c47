#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>

#include "engine/object/SceneObject.h"
#include "framework/core/util/Describe.h"

namespace ZLKIT::Common {

// Handed out by a routine that ends well without a result: `co_yield CoroutineEx<>::Null`.
struct NULL_RESULT : Engine::Boxed {};

// A routine that runs on a component and tells how it ended, by `onFinish` or `onError`. A failure is what the routine
// throws, or an std::exception_ptr that it hands out. Others may wait for it: `co_await handle->Wait()`.
//
// CoroutineEx<T> is for routines that produce a T: the first value that is handed out is the result, and the end.
template <class T = void>
class CoroutineEx;

template <>
class CoroutineEx<void> : public Engine::Boxed, public std::enable_shared_from_this<CoroutineEx<void>> {
public:
    using FinishCallback = std::function<void()>;
    using ErrorCallback = std::function<void(std::exception_ptr)>;
    static const std::shared_ptr<NULL_RESULT> Null;

    CoroutineEx(FinishCallback onFinish, ErrorCallback onError)
        : onFinish_(std::move(onFinish)), onError_(std::move(onError)) {}

    bool isDone() const { return isDone_; }
    std::exception_ptr error() const { return error_; }
    bool keepWaiting() const { return !isDone_ && !error_; }
    Engine::Component* component() const { return component_; }
    Engine::RoutineHandle coroutine() const { return coroutine_; }  // of the first start
    // The component's scene object is destroyed when the routine ends, well or not.
    bool autoDestroy = false;

    // Stop pauses the routine, Start goes on where it was. Nobody is told of either.
    void Start();
    void Stop();
    // Ends when this one is done or has failed.
    Engine::Routine Wait() { return WaitFor(shared_from_this()); }

protected:
    // The routine ended by itself, or handed out a value. What these throw is a failure of the routine.
    virtual void OnRoutineEnd() { isDone_ = true; }
    virtual void OnValue(const Engine::Value&) {}
    virtual void Finish() {
        if (onFinish_) onFinish_();
    }
    [[noreturn]] static void FailWithoutResponse();
    [[noreturn]] static void FailWithWrongResponse(const Engine::Value& value, const std::type_info& expected);

    bool isDone_ = false;

private:
    friend class CoroutineExtension;

    static Engine::Routine WaitFor(std::shared_ptr<CoroutineEx> handle);
    static Engine::Routine coroutineExCore_(std::shared_ptr<CoroutineEx> handle);
    void StepRoutine();
    void End();

    std::exception_ptr error_;
    Engine::Ref<Engine::Component> component_;
    Engine::Routine routine_;
    Engine::RoutineHandle coroutine_;
    Engine::RoutineHandle running_;
    bool isStepping_ = false;
    bool isStopped_ = false;
    FinishCallback onFinish_;
    ErrorCallback onError_;
};

template <class T>
class CoroutineEx : public CoroutineEx<void> {
public:
    using FinishCallback = std::function<void(T)>;

    CoroutineEx(FinishCallback onFinish, ErrorCallback onError)
        : CoroutineEx<void>({}, std::move(onError)), response_(std::move(onFinish)) {}

    const T& result() const { return result_; }

protected:
    void OnRoutineEnd() override { FailWithoutResponse(); }
    void OnValue(const Engine::Value& value) override {
        if (const auto result = value.As<T>()) {
            result_ = *result;
        } else if (!value.As<NULL_RESULT>()) {
            FailWithWrongResponse(value, typeid(T));
        }
        isDone_ = true;
    }
    void Finish() override {
        if (response_) response_(result_);
    }

private:
    T result_{};
    FinishCallback response_;
};

// Starts such routines on a component. The first step runs inside the call.
class CoroutineExtension {
public:
    using ErrorCallback = CoroutineEx<>::ErrorCallback;

    // StartCoroutineEx(this, Load()), or with a result: StartCoroutineEx<int>(this, Count(), [](int count) { ... })
    template <class T = void>
    static std::shared_ptr<CoroutineEx<T>> StartCoroutineEx(Engine::Component* component, Engine::Routine routine,
                                                            typename CoroutineEx<T>::FinishCallback onFinish = {},
                                                            ErrorCallback onError = {}) {
        return Start<T>(component, std::move(routine), std::move(onFinish), std::move(onError), false);
    }
    // The same, and the component's scene object dies with the routine.
    template <class T = void>
    static std::shared_ptr<CoroutineEx<T>> StartCoroutineExAutoDestroy(
        Engine::Component* component, Engine::Routine routine, typename CoroutineEx<T>::FinishCallback onFinish = {},
        ErrorCallback onError = {}) {
        return Start<T>(component, std::move(routine), std::move(onFinish), std::move(onError), true);
    }

    // A new scene object below the parent's, named after the class T, with a T on it.
    template <class T>
    static T* CreateChildComponent(Engine::Component* parent) {
        return Engine::SceneObject::Create(ShortTypeName(typeid(T)), parent->transform)->template AddComponent<T>();
    }

private:
    template <class T>
    static std::shared_ptr<CoroutineEx<T>> Start(Engine::Component* component, Engine::Routine routine,
                                                 typename CoroutineEx<T>::FinishCallback onFinish,
                                                 ErrorCallback onError, bool autoDestroy) {
        auto handle = std::make_shared<CoroutineEx<T>>(std::move(onFinish), std::move(onError));
        Begin(*handle, component, std::move(routine), autoDestroy);
        return handle;
    }
    static void Begin(CoroutineEx<>& handle, Engine::Component* component, Engine::Routine routine, bool autoDestroy);
};

}  // namespace ZLKIT::Common
