#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Component.h"

namespace Engine {

// Runs the scene, one frame per Step. The order inside a frame is what all code may rely on:
//
//   1. input
//   2. OnFirstFrame of components that are new or were just enabled
//   3. OnFrame
//   4. routines
//   5. OnLateFrame
//   6. destruction of what was asked to be destroyed
//   7. layout and meshes of the user interface (so a picture that died this frame is gone before)
//   8. cameras and drawing, then routines that wait for the end of the frame
//
// Within a step, components run in the order in which they were created.
class Runtime {
public:
    static Runtime& Instance();

    // One frame. `seconds` is the real time since the last one; drawing is left out when nobody looks.
    void Step(float seconds);

    // Other parts of the engine hang their own work into the frame once, at start.
    enum class Phase { Input, Rebuild, Draw };
    void AddStep(Phase phase, std::function<void()> step);

    // Goes on with a routine that waits for the next frame, within this one. Call it in OnLateFrame.
    void StepAgain(RoutineHandle handle);

    // Asks the loop to end. Components get OnQuit, then everything is destroyed.
    void Quit() { isQuitting_ = true; }
    bool IsQuitting() const { return isQuitting_; }
    void Shutdown();
    void NotifyPause(bool isPaused);

    // How many scene objects are alive, for tests that look for leaks.
    size_t ObjectCount() const { return objectCount_; }

private:
    friend class Component;
    friend class SceneObject;
    friend struct RoutineHandle;

    struct RunningRoutine {
        uint64_t id;
        Component* owner;                // nullptr once stopped
        std::function<Routine()> maker;  // keeps alive what a lambda captured
        Routine routine;
        double resumeAt = 0;  // on the clock that `wait` names
        Yielded::Kind wait = Yielded::Kind::Nothing;
    };

    Runtime();
    RoutineHandle Run(Component* owner, Routine routine, std::function<Routine()> maker);
    void StepRoutine(RunningRoutine& running);
    void StepRoutines(bool atEndOfFrame);
    void StopRoutines(const Component* owner);
    void StepComponents();
    void StepLate();
    void DestroyRequested();
    void RunPhase(Phase phase);
    template <class Each>
    void EachComponent(const Each& each);

    std::vector<Component*> components_;  // created ones; nullptr where one was destroyed
    std::vector<Ref<Object>> destroyRequests_;
    std::vector<std::unique_ptr<RunningRoutine>> routines_;
    std::vector<std::pair<Phase, std::function<void()>>> steps_;
    uint64_t lastRoutineId_ = 0;
    size_t objectCount_ = 0;
    bool hasHoles_ = false;
    bool isQuitting_ = false;
};

}  // namespace Engine
