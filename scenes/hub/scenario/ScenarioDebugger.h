#pragma once

#ifdef ZLKIT_DEBUG_LOG

#include <list>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

// For those who write the story: a list of its chapters, then of a chapter's scenes, each of which plays at a tap. It
// is no part of the released game.
namespace Ivra::Scenario::Debug {

class ScenarioButton : public Engine::Component {
public:
    Engine::Ref<Engine::Button> _button;
    Engine::Ref<Engine::Text> _text;
    RECORD(ScenarioButton, _button, _text)

    void SetUp(const std::string& scenarioName, std::function<void(const std::string& scenarioName)> onClickCallback);
};

class ScenarioDebugger : public Engine::Component {
public:
    Engine::TemplateOf<ScenarioButton> _buttonTemplate;
    std::vector<std::string> _ignorePrefixList;  // of scenes that aren't listed
    RECORD(ScenarioDebugger, _buttonTemplate, _ignorePrefixList)

    // Only tools switch it on, which have the bundles at hand.
    static inline bool IsSimulationMode = false;

    void LoadChapterNames();
    void OpenScenarios(const std::string& chapterName);
    void PlayScenario(const std::string& scenarioName);

protected:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    static bool Validate();
    void List(const std::vector<std::string>& names, std::function<void(const std::string& name)> click);
    Engine::Routine SystemInitializeAsync(std::string chapterName);

    std::list<Engine::Ref<ScenarioButton>> _buttons;
};

}  // namespace Ivra::Scenario::Debug

#endif
