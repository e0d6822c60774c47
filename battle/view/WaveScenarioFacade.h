#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "battle/flow/ScenarioSystem.h"
#include "engine/base/Event.h"

namespace Ivra::Http::Battle {
struct UseWave;
}

namespace Ivra::Scenes::Battle::Model {

// The story scenes before and after the waves of a battle. What the player has read already comes again only if he
// wants that.
class WaveScenarioFacade {
public:
    using Waves = std::vector<std::shared_ptr<Http::Battle::UseWave>>;

    WaveScenarioFacade(Waves useWaves, bool isPlayAlreadyReadScenario)
        : _useWaves(std::move(useWaves)), _isPlayAlreadyReadScenario(isPlayAlreadyReadScenario) {}

    // Just before a scene plays.
    Engine::Event<> PlayOnWaveStart, PlayOnWaveEnd;

    bool HasReadableScenario() const;
    std::set<std::string> ChapterNames() const;
    Engine::Routine ScenarioSystemInitialize(std::shared_ptr<Scenario::IScenarioSystemInitializable> initializer);
    // These end with the scene, or at once without one. Waves count from 0.
    Engine::Routine RunWaveStartScenario(int32_t waveIndex);
    Engine::Routine RunWaveEndScenario(int32_t waveIndex);

private:
    using Record = std::shared_ptr<Http::Story::Scenario>;

    std::vector<Record> AllScenarios() const;
    std::optional<Scenario::ScenarioDataStructure> FindPlayableScenario(int32_t waveIndex,
                                                                        Record Http::Battle::UseWave::*which) const;
    std::shared_ptr<Scenario::IScenarioExecutable> BuildScenarioExecutor() const;

    const Waves _useWaves;
    const bool _isPlayAlreadyReadScenario;
};

}  // namespace Ivra::Scenes::Battle::Model
