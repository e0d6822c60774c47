#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "battle/flow/ScenarioSystem.h"

namespace Ivra::Scenes::Battle {

// What a battle needs of the screens around it, which it doesn't know. They fill in their part at start; a battle does
// without whatever is missing.
struct BattleServices {
    // The player's main tutorial stands at this step. Steps 3, 6 and 10 are scripted battles. One battle asks often, and
    // gets the same answer each time.
    std::function<bool(int32_t step)> isMainTutorialAt = [](int32_t) { return false; };
    // The player has still to see this lesson of the game: 2, 50 and 52 are those of battles.
    std::function<bool(int32_t id)> isTutorialPending = [](int32_t) { return false; };

    // Closes the main menu, the player's header and the list of decks.
    std::function<void()> closeOuterViews = [] {};
    // What the loading display looks like the next time that it is shown: a black screen, or nothing behind it.
    std::function<void(bool isBlack)> setLoadingDisplay = [](bool) {};

    // The story player; nullptr when there is none.
    std::function<std::shared_ptr<Scenario::IScenarioExecutable>()> scenarioExecutor = [] { return nullptr; };
    std::function<std::shared_ptr<Scenario::IScenarioSystemInitializable>()> scenarioInitializer = [] {
        return nullptr;
    };
    std::function<void()> destroyScenarioSystem = [] {};

    static BattleServices current;
};

}  // namespace Ivra::Scenes::Battle
