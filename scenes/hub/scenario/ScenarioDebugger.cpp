/*
 * Uses the player as battles do, through its initializer and executor, but starts scenes from
 * buttons. One set of buttons serves both lists: a tap on a chapter loads it and puts its scenes
 * in place of the chapters. Simulation mode is checked at the start and again before each scene.
 * The player is destroyed together with the debugger.
 */
#include "scenes/hub/scenario/ScenarioDebugger.h"

#ifdef ZLKIT_DEBUG_LOG

#include <algorithm>

#include "assets/bundles/Manager.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/hub/scenario/NovelWrapper.h"

namespace Ivra::Scenario::Debug {

using NovelExtension::NovelWrapper;

void ScenarioButton::SetUp(const std::string& scenarioName, std::function<void(const std::string&)> onClickCallback) {
    _text->SetText(scenarioName);
    // A second SetUp replaces the old callback; without this line both would run.
    _button->onClick.Clear();
    _button->onClick.AddListener(this, [scenarioName, click = std::move(onClickCallback)] { click(scenarioName); });
}

void ScenarioDebugger::OnFirstFrame() {
    if (Validate()) LoadChapterNames();
}

void ScenarioDebugger::OnDestroy() { NovelWrapper::DestroyScenarioEngine(); }

bool ScenarioDebugger::Validate() {
    if (!IsSimulationMode) {
        Engine::Log::Error(
            "アセットバンドルのシミュレーションモードがOFFです。ONにして再度シーンを再生してください。\n"
            "メニュー上部から[ZLKIT]->[Ab]->[SimulationMode] をチェック");
    }
    return IsSimulationMode;
}

void ScenarioDebugger::List(const std::vector<std::string>& names, std::function<void(const std::string&)> click) {
    // The objects are destroyed first, since clearing the list drops only the references to them.
    for (const auto& button : _buttons) Engine::SceneObject::Destroy(button->gameObject);
    _buttons.clear();
    for (const std::string& name : names) {
        _buttons.emplace_back(_buttonTemplate.Instantiate(transform));
        _buttons.back()->SetUp(name, click);
    }
}

void ScenarioDebugger::LoadChapterNames() {
    constexpr std::string_view kEnding = ".chapter.asset";
    std::vector<std::string> chapters;
    for (const auto& data : ZLKIT::Ab::Manager::DataList()) {
        const size_t end = data->name.rfind(kEnding);
        // "chapter1.chapter.asset" is listed as "chapter1". The common chapter is left out because
        // it is loaded along with any other.
        if (end != std::string::npos && data->name.substr(0, end) != "common")
            chapters.push_back(data->name.substr(0, end));
    }
    // Sorted by characters, so "chapter10" stands before "chapter2".
    std::ranges::sort(chapters);
    List(chapters, [this](const std::string& chapter) { OpenScenarios(chapter); });
}

void ScenarioDebugger::OpenScenarios(const std::string& chapterName) {
    List({}, {});
    StartRoutine(SystemInitializeAsync(chapterName));
}

Engine::Routine ScenarioDebugger::SystemInitializeAsync(std::string chapterName) {
    const auto initializer = NovelWrapper::BuildInitializer();
    co_await initializer->InitializeAsync(chapterName);
    std::vector<std::string> scenes = NovelWrapper::Labels();
    // The labels include scenes of the common chapter and of chapters opened before. A scene is
    // dropped if it begins with one of the prefixes; an empty prefix would drop them all.
    std::erase_if(scenes, [this](const std::string& scene) {
        return std::ranges::any_of(_ignorePrefixList,
                                   [&scene](const auto& prefix) { return scene.starts_with(prefix); });
    });
    List(scenes, [this](const std::string& scene) { PlayScenario(scene); });
}

void ScenarioDebugger::PlayScenario(const std::string& scenarioName) {
    if (Validate()) StartRoutine(NovelWrapper::BuildExecutor()->StartScenarioAsync({scenarioName, false}));
}

}  // namespace Ivra::Scenario::Debug

REGISTER_COMPONENT(Ivra::Scenario::Debug::ScenarioButton)
REGISTER_COMPONENT(Ivra::Scenario::Debug::ScenarioDebugger)

#endif
