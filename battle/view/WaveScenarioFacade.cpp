/*
 * Decides which story scenes of a battle's waves are to be played and runs them through a scenario
 * executor. The waves and the wish to see read scenes again are fixed at construction, so each
 * answer depends only on them and on the scenes' own read marks. The chapters are initialized
 * first; then each wave's start and end scene is looked up, announced by its event and awaited.
 */
#include "battle/view/WaveScenarioFacade.h"

#include <algorithm>

#include "api/battle/BattleEntry.h"
#include "api/story/Story.h"
#include "battle/flow/BattleServices.h"

namespace Ivra::Scenes::Battle::Model {

using Engine::Routine;
using Http::Battle::UseWave;

// In wave order, start before end; a wave without a scene adds nothing, so callers need no null
// check.
std::vector<WaveScenarioFacade::Record> WaveScenarioFacade::AllScenarios() const {
    std::vector<Record> all;
    for (const auto& wave : _useWaves) {
        for (const Record& scenario : {wave->start_scenario, wave->end_scenario}) {
            if (scenario) all.push_back(scenario);
        }
    }
    return all;
}

bool WaveScenarioFacade::HasReadableScenario() const {
    return std::ranges::any_of(
        AllScenarios(), [this](const Record& scenario) { return _isPlayAlreadyReadScenario || !scenario->is_read; });
}

// Read scenes count too. The set makes two waves of one chapter initialize it once.
std::set<std::string> WaveScenarioFacade::ChapterNames() const {
    std::set<std::string> names;
    for (const Record& scenario : AllScenarios()) names.insert(scenario->chapter_file_name);
    return names;
}

std::optional<Scenario::ScenarioDataStructure> WaveScenarioFacade::FindPlayableScenario(int32_t waveIndex,
                                                                                        Record UseWave::*which) const {
    // With three waves, 0 to 2 are valid; -1 and 3 give no scene instead of an error.
    if (waveIndex < 0 || waveIndex >= std::ssize(_useWaves)) return std::nullopt;
    const Record& scenario = (*_useWaves[waveIndex]).*which;
    if (!scenario || (scenario->is_read && !_isPlayAlreadyReadScenario)) return std::nullopt;
    return Scenario::ScenarioTranslator::BaseDataToStructure(*scenario);
}

std::shared_ptr<Scenario::IScenarioExecutable> WaveScenarioFacade::BuildScenarioExecutor() const {
    auto executor = HasReadableScenario() ? BattleServices::current.scenarioExecutor() : nullptr;
    // Never null: without a readable scene or a real executor, the null one stands in, so callers
    // can await it unchecked.
    return executor ? executor : std::make_shared<Scenario::NullScenarioExecutor>();
}

Routine WaveScenarioFacade::ScenarioSystemInitialize(
    std::shared_ptr<Scenario::IScenarioSystemInitializable> initializer) {
    // One readable scene is enough to initialize the chapters of all of them, one after the other.
    if (!initializer || !HasReadableScenario()) co_return;
    for (const std::string& chapter : ChapterNames()) co_await initializer->InitializeAsync(chapter);
}

Routine WaveScenarioFacade::RunWaveStartScenario(int32_t waveIndex) {
    // The scene is held by value in the routine, so it outlives the wait for the executor that is
    // handed it.
    const auto scenario = FindPlayableScenario(waveIndex, &UseWave::start_scenario);
    if (!scenario) co_return;
    PlayOnWaveStart.Invoke();
    const auto executor = BuildScenarioExecutor();
    co_await executor->StartScenarioAsync(*scenario);
}

Routine WaveScenarioFacade::RunWaveEndScenario(int32_t waveIndex) {
    const auto scenario = FindPlayableScenario(waveIndex, &UseWave::end_scenario);
    if (!scenario) co_return;
    // Only reached when a scene really follows, so listeners hear nothing for a wave without one.
    PlayOnWaveEnd.Invoke();
    const auto executor = BuildScenarioExecutor();
    co_await executor->StartScenarioAsync(*scenario);
}

}  // namespace Ivra::Scenes::Battle::Model
