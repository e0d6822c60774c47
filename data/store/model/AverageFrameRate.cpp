/*
 * Counts update calls over windows of at least half a second and turns each window into a rate.
 * While no rate is stored, init switches the measuring on; start then opens the first window.
 * record writes the latest average to the settings, which ends the measuring.
 */
#include "data/store/model/AverageFrameRate.h"

#include "engine/base/Settings.h"
#include "engine/frame/Time.h"

namespace Ivra::Scenes::FrameRate {

using Engine::Settings;

namespace {

constexpr const char* kKey = "frameRate";
constexpr double kInterval = 0.5;

}  // namespace

float AverageFrameRate::prefsFrameRate() { return Settings::GetFloat(kKey, -1); }

void AverageFrameRate::SetPrefsFrameRate(float rate) { Settings::SetFloat(kKey, rate); }

void AverageFrameRate::init() {
    frameCount = 0;
    prevTime = 0;
    isStart = false;
    if (prefsFrameRate() < 0) isMeasure = true;
}

void AverageFrameRate::start() {
    frameCount = 0;
    prevTime = Engine::Time::UnscaledNow();
    isStart = true;
}

void AverageFrameRate::update() {
    if (!isMeasure || !isStart) return;
    ++frameCount;
    const double now = Engine::Time::UnscaledNow();
    if (now - prevTime < kInterval) return;
    // Divides by the time that really passed, not by kInterval: 31 frames in 0.52 s give about
    // 59.6.
    averageFrameCount = static_cast<float>(frameCount / (now - prevTime));
    frameCount = 0;
    prevTime = now;
}

bool AverageFrameRate::record() {
    if (prefsFrameRate() >= 0 || averageFrameCount <= 0) return false;
    SetPrefsFrameRate(averageFrameCount);
    isMeasure = false;
    return true;
}

}  // namespace Ivra::Scenes::FrameRate
