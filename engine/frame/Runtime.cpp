#include "engine/frame/Runtime.h"

#include <algorithm>
#include <exception>

#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "engine/object/SceneObject.h"

namespace Engine {

Runtime::Runtime() = default;

Runtime& Runtime::Instance() {
    // Never destroyed: static objects of other files may still ask for it while the program ends.
    static Runtime* runtime = new Runtime;
    return *runtime;
}

void Runtime::AddStep(Phase phase, std::function<void()> step) { steps_.emplace_back(phase, std::move(step)); }

void Runtime::RunPhase(Phase phase) {
    for (const auto& [when, step] : steps_) {
        if (when == phase) step();
    }
}

void Runtime::Step(float seconds) {
    Time::unscaledDelta_ = seconds;
    Time::delta_ = seconds * Time::scale_;
    Time::unscaledNow_ += Time::unscaledDelta_;
    Time::now_ += Time::delta_;
    ++Time::frameCount_;

    RunPhase(Phase::Input);
    StepComponents();
    StepRoutines(false);
    StepLate();
    DestroyRequested();
    RunPhase(Phase::Rebuild);
    RunPhase(Phase::Draw);
    StepRoutines(true);
}

// Hooks may create and destroy components; new ones wait for the next round.
template <class Each>
void Runtime::EachComponent(const Each& each) {
    const size_t count = components_.size();
    for (size_t i = 0; i < count; ++i) {
        if (Component* component = components_[i]; component && component->isRunning_) each(*component);
    }
}

void Runtime::StepComponents() {
    EachComponent([](Component& component) {
        if (component.hadFirstFrame_) return;
        component.hadFirstFrame_ = true;
        component.OnFirstFrame();
    });
    EachComponent([](Component& component) {
        if (component.hasFrameStep_ && component.hadFirstFrame_) component.OnFrame();
    });
}

void Runtime::StepLate() {
    EachComponent([](Component& component) {
        if (component.hasLateStep_ && component.hadFirstFrame_) component.OnLateFrame();
    });
}

void Runtime::DestroyRequested() {
    // OnDestroy may ask for more destruction; that happens now, too.
    for (size_t i = 0; i < destroyRequests_.size(); ++i) {
        Object* object = destroyRequests_[i];
        if (auto* whole = dynamic_cast<SceneObject*>(object)) {
            SceneObject::DestroyNow(whole);
        } else if (auto* component = dynamic_cast<Component*>(object)) {
            SceneObject::DestroyNow(component);
        }
    }
    destroyRequests_.clear();
    if (hasHoles_) std::erase(components_, nullptr);
    hasHoles_ = false;
    // They go when the list is in order again: what they hold may stop others as it goes.
    const auto over =
        std::stable_partition(routines_.begin(), routines_.end(), [](const auto& running) { return running->owner; });
    const decltype(routines_) ended(std::make_move_iterator(over), std::make_move_iterator(routines_.end()));
    routines_.erase(over, routines_.end());
}

RoutineHandle Runtime::Run(Component* owner, Routine routine, std::function<Routine()> maker) {
    const RoutineHandle handle{++lastRoutineId_};
    auto added =
        std::make_unique<RunningRoutine>(RunningRoutine{handle.id, owner, std::move(maker), std::move(routine)});
    RunningRoutine& running = *added;
    routines_.push_back(std::move(added));
    // The callable's own place is its last one, so what the lambda captured stays where the routine found it.
    if (running.maker) running.routine = running.maker();
    StepRoutine(running);
    return handle;
}

void Runtime::StepRoutine(RunningRoutine& running) {
    bool goesOn = false;
    try {
        goesOn = running.routine.Step();
    } catch (const std::exception& error) {
        Log::Exception(error, running.owner ? running.owner->gameObject : nullptr);
    }
    if (!goesOn) {
        running.owner = nullptr;
        return;
    }
    const Yielded& yielded = running.routine.LastYield();
    running.wait = yielded.kind;
    if (yielded.kind == Yielded::Kind::Seconds) running.resumeAt = Time::Now() + yielded.seconds;
    if (yielded.kind == Yielded::Kind::RealSeconds) running.resumeAt = Time::UnscaledNow() + yielded.seconds;
}

void Runtime::StepRoutines(bool atEndOfFrame) {
    // Routines started meanwhile have had this frame's step already.
    const size_t count = routines_.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine& running = *routines_[i];
        if (!running.owner) continue;
        if (atEndOfFrame != (running.wait == Yielded::Kind::EndOfFrame)) continue;
        if (running.wait == Yielded::Kind::Seconds && Time::Now() < running.resumeAt) continue;
        if (running.wait == Yielded::Kind::RealSeconds && Time::UnscaledNow() < running.resumeAt) continue;
        StepRoutine(running);
    }
}

void Runtime::StepAgain(RoutineHandle handle) {
    for (size_t i = 0; i < routines_.size(); ++i) {
        RunningRoutine& running = *routines_[i];
        if (running.id == handle.id && running.owner && running.wait == Yielded::Kind::Nothing)
            return StepRoutine(running);
    }
}

void Runtime::StopRoutines(const Component* owner) {
    for (const auto& running : routines_) {
        if (running->owner == owner) running->owner = nullptr;
    }
}

void Runtime::NotifyPause(bool isPaused) {
    EachComponent([isPaused](Component& component) { component.OnPause(isPaused); });
}

void Runtime::Shutdown() {
    EachComponent([](Component& component) { component.OnQuit(); });
    for (Transform* root : SceneObject::Roots()) SceneObject::Destroy(root->gameObject);
    DestroyRequested();
    isQuitting_ = false;
    Time::now_ = Time::unscaledNow_ = 0;
    Time::frameCount_ = 0;
    Time::scale_ = 1;
}

bool RoutineHandle::IsRunning() const {
    const auto& all = Runtime::Instance().routines_;
    return std::any_of(all.begin(), all.end(),
                       [this](const auto& running) { return running->id == id && running->owner; });
}

void RoutineHandle::Stop() {
    for (const auto& running : Runtime::Instance().routines_) {
        if (running->id == id) running->owner = nullptr;
    }
}

}  // namespace Engine
