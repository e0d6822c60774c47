#pragma once

namespace Engine {

// How long the device has slept while the game was open. Frames don't count that, and the game stands still meanwhile;
// whoever follows a clock outside adds it.
class SleepClock {
public:
    static double Seconds() { return seconds_; }
    static void Add(double seconds) { seconds_ += seconds; }

private:
    static inline double seconds_ = 0;
};

}  // namespace Engine
