#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/AnimationListener.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

// Small motions that screens attach to their objects.
namespace Ivra::Scenes::Common {

// One step of a spring that comes to rest at the target without swinging past it, in about `smoothTime` seconds.
// `velocity` belongs to the motion and is kept between its steps.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds);
Engine::Vector3 SmoothDamp(const Engine::Vector3& current, const Engine::Vector3& target, Engine::Vector3& velocity,
                           float smoothTime, float seconds);

// Glides an object to a place in the world.
class TweenPosition : public Engine::Component {
public:
    float testTime = -1;  // above 0: in place of every smooth time
    RECORD(TweenPosition, testTime)

    // The motion ends when its speed falls below `acceptableRange` units per second. A new target goes on from the
    // present motion, and the callback of the old one never comes.
    void MoveTo(Engine::SceneObject* targetObject, const Engine::Vector3& targetPos, float smoothTime,
                std::function<void()> complete, float acceptableRange);
    bool IsMoving() const { return targetObject != nullptr; }

protected:
    void OnFrame() override;

private:
    void Reset();

    Engine::Ref<Engine::SceneObject> targetObject;
    Engine::Vector3 targetPos, velocity;
    float smoothTime = 0;
    float acceptableRange = 0;
    std::function<void()> onComplete;
};

// Glides a number from one value to another and tells each value on the way, the last one exactly.
class TweenValue : public Engine::Component {
public:
    void ValueTo(float from, float to, float time, std::function<void(float)> onUpdate, float acceptableRange);

protected:
    void OnFrame() override;

private:
    float currentValue = 0, to = 0, time = 0;
    float currentVelocity = 0;
    float acceptableRange = 0;
    std::function<void(float)> onValueChange;
};

// Lets an animation hide or destroy an object: its event names the way.
class ObjectDeactivaterFromAnim : public Engine::Component, public Engine::AnimationListener {
public:
    enum class DisableMode : int32_t { Deactivate, Destroy };

    Engine::OptionalRef<Engine::SceneObject> disableRootGo;
    RECORD(ObjectDeactivaterFromAnim, disableRootGo)

    void OnDeactiveEvent(int32_t id);
    ANIMATION_CALLS(OnDeactiveEvent)
};

}  // namespace Ivra::Scenes::Common
