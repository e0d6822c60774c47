#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "battle/flow/ScenarioSystem.h"
#include "engine/frame/Time.h"
#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Scenes::Battle {

// What a battle needs of the screens around it, which it doesn't know. They fill in their part at start; a battle does
// without whatever is missing.
struct BattleServices {
    // The number that a battle's dice begin with. Whoever gives the same ones again sees the same battle.
    std::function<int32_t()> seed = [] {
        return static_cast<int32_t>(static_cast<int64_t>(Engine::Time::Now() * 1000));
    };

    // The player's main tutorial stands at this step. Steps 3, 6 and 10 are scripted battles. One battle asks often,
    // and gets the same answer each time.
    std::function<bool(int32_t step)> isMainTutorialAt = [](int32_t) { return false; };
    // The player has still to see this lesson of the game: 2, 50 and 52 are those of battles.
    std::function<bool(int32_t id)> isTutorialPending = [](int32_t) { return false; };

    // The player may open the menu: not while the main tutorial leads him.
    std::function<bool()> isMenuOffered = [] { return true; };

    // Closes the main menu, the player's header and the list of decks.
    std::function<void()> closeOuterViews = [] {};
    // What the loading display looks like the next time that it is shown: a black screen, or nothing behind it.
    std::function<void(bool isBlack)> setLoadingDisplay = [](bool) {};

    // Shows a picture over everything, which a tap closes after `seconds` at the earliest.
    std::function<void(const std::string& name, float seconds, std::function<void()> closed)> showPicture =
        [](const auto&, float, const auto& closed) { closed(); };
    // Offers a text to whom the player likes, with a picture of an area of the screen if asked for. Ends when that is
    // done.
    std::function<Engine::Routine(std::string text, Engine::Ref<Engine::Transform> area, bool hasPicture)> share =
        [](auto...) -> Engine::Routine { co_return; };

    // The story player; nullptr when there is none.
    std::function<std::shared_ptr<Scenario::IScenarioExecutable>()> scenarioExecutor = [] { return nullptr; };
    std::function<std::shared_ptr<Scenario::IScenarioSystemInitializable>()> scenarioInitializer = [] {
        return nullptr;
    };
    std::function<void()> destroyScenarioSystem = [] {};

    // Two quests tell the player's fortune between the battle and its result. Each of these makes the argument of the
    // fortune's scene, which opens the result in its turn, and hands it over once all is loaded; nothing means that
    // there is no fortune to tell.
    using Fortune = std::function<void(std::shared_ptr<IVKT::Scene::ISceneTransitionable> toResult,
                                       std::function<void(Engine::Value argument)> ready)>;
    Fortune waterDivination = [](auto, const auto& ready) { ready({}); };
    Fortune fortunetelling = [](auto, const auto& ready) { ready({}); };

    static BattleServices current;
};

}  // namespace Ivra::Scenes::Battle
