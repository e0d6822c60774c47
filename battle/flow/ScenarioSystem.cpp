#include "battle/flow/ScenarioSystem.h"

#include "api/story/Story.h"

namespace Ivra::Scenario {

ScenarioDataStructure ScenarioTranslator::BaseDataToStructure(const Http::Story::Scenario& scenario) {
    return {scenario.name, scenario.is_read};
}

}  // namespace Ivra::Scenario
