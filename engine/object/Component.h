#pragma once

#include <cstdint>
#include <functional>

#include "engine/object/Object.h"
#include "engine/object/Routine.h"

namespace Engine {

// A routine that a component runs. It stays valid to ask and to stop after the routine has ended.
struct RoutineHandle {
    uint64_t id = 0;
    bool IsRunning() const;
    void Stop();
};

// What a scene object does. The engine calls the hooks; each is optional.
//
// OnCreate runs inside AddComponent or Instantiate, once the object is active for the first time; OnEnable follows, and
// again whenever the component gets switched on or its object active. OnFirstFrame precedes the first OnFrame.
// The order of a frame is written in engine/frame/Runtime.h.
class Component : public Object {
public:
    SceneObject* gameObject = nullptr;  // set by the engine before any hook
    Transform* transform = nullptr;

    bool IsEnabled() const { return isEnabled_; }
    void SetEnabled(bool enabled);
    // Enabled, and its object is active in the scene.
    bool IsActive() const;

    // Runs the routine once per frame after all OnFrame hooks; its first step happens inside this call. It ends with
    // the component, or when the object is made inactive. A callable keeps what it captured until the routine has
    // ended.
    RoutineHandle StartRoutine(Routine routine);
    RoutineHandle StartRoutine(std::function<Routine()> makeRoutine);
    void StopAllRoutines();

    template <class T>
    T* GetComponent() const;

protected:
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnFirstFrame() {}
    // The base versions of these two tell the engine not to call them again.
    virtual void OnFrame() { hasFrameStep_ = false; }
    virtual void OnLateFrame() { hasLateStep_ = false; }
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnPause(bool isPaused) {}  // the application went to the background, or came back
    virtual void OnQuit() {}
    // The size of the object's rectangle has changed.
    virtual void OnResize() {}
    // Fields were written from outside: by a template, or by copying another component.
    virtual void OnFieldsSet() {}

private:
    friend class SceneObject;
    friend class Runtime;
    friend class Template;
    friend class ClipPlayer;

    bool isEnabled_ = true;
    bool isCreated_ = false;
    bool isRunning_ = false;  // between OnEnable and OnDisable
    bool hadFirstFrame_ = false;
    bool hasFrameStep_ = true;
    bool hasLateStep_ = true;
    bool isDestroyRequested_ = false;
};

}  // namespace Engine

#include "engine/object/SceneObject.h"
