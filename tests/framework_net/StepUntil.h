#pragma once

#include <chrono>
#include <thread>

#include "engine/frame/Runtime.h"

// Frames of real time until something holds, for answers that come from other threads; false after ten seconds.
template <class Condition>
bool StepUntil(const Condition& condition) {
    for (int i = 0; i < 2000 && !condition(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Engine::Runtime::Instance().Step(0.005f);
    }
    return condition();
}
