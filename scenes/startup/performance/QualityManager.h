#pragma once

namespace Ivra::Scenes::Setting::Option::Performance {

// Turns the player's resolution level into the size at which the game is drawn.
class QualityManager {
public:
    static constexpr float BASE_SCREEN_HEIGHT = 1080;
    static constexpr float HIGH_QUALITYL_RESOLUTION = 1920, NORMAL_QUALITYL_RESOLUTION = 1080;
    static constexpr float LOW_QUALITY_RESOLUTION = 720, LOWEST_QUALITY_RESOLUTION = 540;

    static void ResolutionSet();
    static float CalcScreenHeightRatioByBaseHeight();
};

}  // namespace Ivra::Scenes::Setting::Option::Performance
