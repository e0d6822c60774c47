#include "widgets/motion/SmoothTweens.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

using Engine::Time;
using Engine::Vector3;

namespace {

// The spring's exponential decay over one step, by a series that is cheap and close.
struct Spring {
    Spring(float smoothTime, float seconds) : omega(2 / std::max(smoothTime, 1e-4f)) {
        const float x = omega * seconds;
        decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    }
    float omega, decay;
};

}  // namespace

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds) {
    if (seconds <= 0) return current;
    const Spring spring(smoothTime, seconds);
    const float way = current - target, pull = (velocity + way * spring.omega) * seconds;
    velocity = (velocity - pull * spring.omega) * spring.decay;
    const float next = target + (way + pull) * spring.decay;
    if ((target - current > 0) != (next > target)) return next;
    velocity = 0;  // no further than the target
    return target;
}

Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float seconds) {
    if (seconds <= 0) return current;
    const Spring spring(smoothTime, seconds);
    const Vector3 way = current - target, pull = (velocity + way * spring.omega) * seconds;
    velocity = (velocity - pull * spring.omega) * spring.decay;
    const Vector3 next = target + (way + pull) * spring.decay;
    if (Engine::Dot(target - current, next - target) <= 0) return next;
    velocity = {};
    return target;
}

void TweenPosition::MoveTo(Engine::SceneObject* object, const Vector3& position, float seconds,
                           std::function<void()> complete, float range) {
    targetObject = object;
    targetPos = position;
    smoothTime = seconds;
    onComplete = std::move(complete);
    acceptableRange = range;
}

void TweenPosition::OnFrame() {
    if (!targetObject) return;
    if (testTime > 0) smoothTime = testTime;
    Engine::Transform& moved = *targetObject->transform;
    moved.SetPosition(SmoothDamp(moved.Position(), targetPos, velocity, smoothTime, Time::Delta()));
    if (velocity.Length() >= acceptableRange) return;
    moved.SetPosition(targetPos);
    // The callback may begin the next motion.
    const auto complete = std::move(onComplete);
    Reset();
    if (complete) complete();
}

void TweenPosition::Reset() {
    targetObject = nullptr;
    targetPos = velocity = {};
    smoothTime = 0;
    onComplete = nullptr;
}

void TweenValue::ValueTo(float from, float value, float seconds, std::function<void(float)> onUpdate, float range) {
    currentValue = from;
    to = value;
    time = seconds;
    onValueChange = std::move(onUpdate);
    acceptableRange = range;
    currentVelocity = 0;
}

void TweenValue::OnFrame() {
    if (currentValue == to) return;
    currentValue = SmoothDamp(currentValue, to, currentVelocity, time, Time::Delta());
    const bool isFinished = std::fabs(currentVelocity) < acceptableRange;
    if (isFinished) currentValue = to;
    const float value = currentValue;
    const auto tell = onValueChange;
    if (isFinished) {
        currentVelocity = currentValue = to = time = 0;
        onValueChange = nullptr;
    }
    if (tell) tell(value);
}

void ObjectDeactivaterFromAnim::OnDeactiveEvent(int32_t id) {
    if (!disableRootGo) return;
    if (static_cast<DisableMode>(id) == DisableMode::Destroy) {
        Engine::SceneObject::Destroy(std::exchange(disableRootGo, nullptr));
    } else {
        disableRootGo->SetActive(false);
    }
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::TweenPosition)
REGISTER_COMPONENT(Ivra::Scenes::Common::TweenValue)
REGISTER_COMPONENT(Ivra::Scenes::Common::ObjectDeactivaterFromAnim)
