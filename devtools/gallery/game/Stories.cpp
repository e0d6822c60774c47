#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/AssetPump.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/hub/scenario/ScenarioDebugger.h"

#ifdef ZLKIT_DEBUG_LOG

using Ivra::Scenario::Debug::ScenarioDebugger;

// All scenes of the story, to be read while they are written.
GALLERY_SCENE(Stories) {
    Gallery::Cast::Load();
    ScenarioDebugger::IsSimulationMode = true;
    auto* const list = stage.Make<ScenarioDebugger>(R"({
        "anchor": "stretch", "margins": [40, 40, 40, 40],
        "components": { "Ivra.Scenario.Debug.ScenarioDebugger": { "_buttonTemplate": "Prefabs/Scenario/scenario_button" },
                        "VerticalLayout": { "spacing": 12, "alignment": "UpperCenter" } } })");
    list->gameObject->AddComponent<Gallery::AssetPump>();
    stage.Step("fire", [list] { list->OpenScenarios("Fire"); });
    stage.Step(
        "gate", [list] { list->PlayScenario("gate"); }, 5);
    stage.isRestless = true;
}

#endif
