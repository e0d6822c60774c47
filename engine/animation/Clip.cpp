#include "engine/animation/Clip.h"

#include <algorithm>

namespace Engine {

float AnimationClip::Length() const {
    float end = std::max(length, 0.f);
    // An event behind the end would never be heard.
    for (const AnimationEvent& event : events) end = std::max(end, event.time);
    if (length >= 0) return end;
    for (const AnimationTween& tween : tweens) end = std::max(end, tween.start + std::max(tween.length, 0.f));
    return end;
}

}  // namespace Engine
