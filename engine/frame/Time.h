#pragma once

#include <cstdint>

namespace Engine {

// The clocks of the running frame. Game time follows the time scale; unscaled time follows the real clock.
class Time {
public:
    static float Delta() { return delta_; }
    static float UnscaledDelta() { return unscaledDelta_; }
    static double Now() { return now_; }  // game time since the start, in seconds
    static double UnscaledNow() { return unscaledNow_; }
    static uint64_t FrameCount() { return frameCount_; }

    static float Scale() { return scale_; }
    static void SetScale(float scale) { scale_ = scale < 0 ? 0 : scale; }

private:
    friend class Runtime;
    static inline float delta_ = 0, unscaledDelta_ = 0, scale_ = 1;
    static inline double now_ = 0, unscaledNow_ = 0;
    static inline uint64_t frameCount_ = 0;
};

}  // namespace Engine
