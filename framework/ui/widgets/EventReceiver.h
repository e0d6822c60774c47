#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/AnimationListener.h"
#include "engine/object/Component.h"

namespace IVKT::Animation {

// Hands the numbered events of its object's animations to whoever set `onEvent`.
class EventReceiver : public Engine::Component, public Engine::AnimationListener {
public:
    std::function<void(int32_t id)> onEvent;  // each event calls a copy: what it counts has to lie outside it
    RECORD(EventReceiver)

    void OnAnimationEvent(int id) override {
        if (const auto callback = onEvent) callback(id);
    }
};

}  // namespace IVKT::Animation
