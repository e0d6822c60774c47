#pragma once

#include "engine/animation/Clip.h"
#include "engine/reflect/Names.h"

namespace Engine {

class SceneObject;

// A component that hears what the animations of its own object report.
class AnimationListener {
public:
    virtual ~AnimationListener() = default;
    virtual void OnAnimationEvent(int id) {}
    // An event that names a method. False when this component has no such method.
    virtual bool OnAnimationCall(const AnimationEvent& event) { return false; }
};

// Hands an event to all listeners on the object.
void TellListeners(SceneObject& object, const AnimationEvent& event);

}  // namespace Engine

#define ANIMATION_CALL(name)                                          \
    if (event.method == #name) {                                      \
        [&event](auto& self) {                                        \
            if constexpr (requires { self.name(event.argument); }) {  \
                self.name(event.argument);                            \
            } else if constexpr (requires { self.name(event.id); }) { \
                self.name(event.id);                                  \
            } else {                                                  \
                self.name();                                          \
            }                                                         \
        }(*this);                                                     \
        return true;                                                  \
    }

// ANIMATION_CALLS(OnBroken, OnDamaged) in an AnimationListener names the methods that animations may call. A method
// takes nothing, the event's number, or its argument as a text.
#define ANIMATION_CALLS(...)                                               \
    bool OnAnimationCall(const ::Engine::AnimationEvent& event) override { \
        APPLY_TO_EACH(ANIMATION_CALL, __VA_ARGS__)                         \
        return false;                                                      \
    }
