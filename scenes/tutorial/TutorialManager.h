#pragma once

#include <cstdint>

namespace Ivra::Scenes::Tutorial {

// Knows how far the player has come in the main tutorial, which leads new players through the game. Its steps after the
// first download belong to screens that this client doesn't have yet: until then a player goes straight to the hub.
class TutorialManager {
public:
    enum Definition : int32_t { TUTORIAL_MAIN_ASSET_DL = 1, TUTORIAL_ADDITIONAL_ASSET_DL = 13 };
    enum class Step : int32_t { Step0, Step1 };

    static bool IsTutorialMainComplete();
    // True when the step was the player's next one: the manager then opens its scene.
    static bool CheckStartTutorialMain(Definition definition, Step step);
    // Opens the scene where the player's tutorial goes on.
    static void RestartTutorial();
};

}  // namespace Ivra::Scenes::Tutorial
