#pragma once

#include <cstdint>

namespace Ivra::Scenes::FrameRate {

// Measures how many frames a second the device manages in battle, as an average over half a second, until one such
// average is stored in the settings as the device's own.
class AverageFrameRate {
public:
    static constexpr float limit = 20;  // slower devices count as weak

    void init();   // for a new battle
    void start();  // from here on, update counts
    void update();
    // Stores the average, if there is one and none was stored before.
    bool record();
    float getAverageFrameCount() const { return averageFrameCount; }
    static bool isLowSpec() { return prefsFrameRate() < limit; }  // also before anything is stored

    static float prefsFrameRate();  // -1 when nothing is stored
    static void SetPrefsFrameRate(float rate);

private:
    int32_t frameCount = 0;
    double prevTime = 0;  // when the average that is being taken began
    float averageFrameCount = 0;
    bool isMeasure = false;
    bool isStart = false;
};

}  // namespace Ivra::Scenes::FrameRate
