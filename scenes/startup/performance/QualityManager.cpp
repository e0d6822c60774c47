/*
 * Reads the stored resolution level, notes it in the context and sizes the screen to a share of
 * the device's size. Width and height get the same share, so the picture keeps its proportions.
 */
#include "scenes/startup/performance/QualityManager.h"

#include <algorithm>

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/frame/Screen.h"

namespace Ivra::Scenes::Setting::Option::Performance {

void QualityManager::ResolutionSet() {
    struct Quality {
        ResolutionLevel level;
        float height, cap;  // the cap is a share of the device's own size
    };
    constexpr Quality qualities[] = {{ResolutionLevel::Normal, NORMAL_QUALITYL_RESOLUTION, 0.8f},
                                     {ResolutionLevel::High, HIGH_QUALITYL_RESOLUTION, 1},
                                     {ResolutionLevel::Low, LOW_QUALITY_RESOLUTION, 0.65f},
                                     {ResolutionLevel::Lowest, LOWEST_QUALITY_RESOLUTION, 0.5f}};
    using Prefs = PrefsManager::OptionPrefs;
    const int32_t stored = PrefsManager::GetInt(Prefs::RESOLUTION_LEVEL, Prefs::DEFAULT_RESOLUTION_LEVEL, true);
    const auto found = std::ranges::find(qualities, static_cast<ResolutionLevel>(stored), &Quality::level);
    // A stored number that matches no level falls back to the first row, so Normal has to stay
    // there.
    const Quality& quality = found == std::end(qualities) ? qualities[0] : *found;

    Util::Context::GameResolution = quality.level;
    const Engine::Vector2 device = Util::Context::screen;
    // The level is noted by now; without a height there is nothing to divide by.
    if (device.y <= 0) return;
    // At Normal a device of 1080 x 2160 gets 1080 / 2160 = 0.5, thus 540 x 1080. At a height of
    // 1080 the quotient is 1 and the cap of 0.8 counts instead.
    const float share = std::min(quality.height / device.y, quality.cap);
    Engine::Screen::SetSize(static_cast<int>(share * device.x), static_cast<int>(share * device.y));
}

float QualityManager::CalcScreenHeightRatioByBaseHeight() {
    return BASE_SCREEN_HEIGHT / static_cast<float>(Engine::Screen::Height());
}

}  // namespace Ivra::Scenes::Setting::Option::Performance
