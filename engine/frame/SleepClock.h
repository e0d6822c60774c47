#pragma once

#include "engine/frame/Time.h"

namespace Engine {

// How long the device has slept while the game was open. Frames don't count that, and the game stands still meanwhile;
// whoever follows a clock outside adds it.
class SleepClock {
public:
    static double Seconds() { return seconds_; }
    static void Add(double seconds) {
        seconds_ += seconds;
        wokeAt_ = Time::UnscaledNow();
    }
    // Seconds since it woke. Its network comes back a little later.
    static double AwakeFor() { return Time::UnscaledNow() - wokeAt_; }

private:
    static inline double seconds_ = 0, wokeAt_ = 0;
};

}  // namespace Engine
