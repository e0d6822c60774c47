#pragma once

#include <memory>
#include <string>

#include "engine/object/Routine.h"

namespace Ivra::Http::Story {
struct Scenario;
}

// The player of story scenes, as a battle sees it. The real one belongs to the screens around the battle and announces
// itself in BattleServices.
namespace Ivra::Scenario {

// One scene to play.
struct ScenarioDataStructure {
    std::string scenarioName;
    bool isAlreadyRead = false;
};

class ScenarioTranslator {
public:
    static ScenarioDataStructure BaseDataToStructure(const Http::Story::Scenario& scenario);
};

class IScenarioExecutable {
public:
    virtual ~IScenarioExecutable() = default;
    virtual bool IsPlaying() const = 0;
    virtual Engine::Routine StartScenarioAsync(ScenarioDataStructure scenario) = 0;  // ends with the scene
    virtual void SkipScenario() = 0;
    virtual void OnBack() = 0;  // the back key
};

class IScenarioSystemInitializable {
public:
    virtual ~IScenarioSystemInitializable() = default;
    // Loads what all scenes share, and one chapter.
    virtual Engine::Routine InitializeAsync(std::string chapterName) = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsLoadError() const = 0;
};

// Plays nothing.
class NullScenarioExecutor final : public IScenarioExecutable {
public:
    bool IsPlaying() const override { return false; }
    Engine::Routine StartScenarioAsync(ScenarioDataStructure) override { co_return; }
    void SkipScenario() override {}
    void OnBack() override {}
};

}  // namespace Ivra::Scenario
