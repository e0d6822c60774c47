#pragma once

#include "battle/flow/ScenarioSystem.h"
#include "engine/ui/EventTrigger.h"
#include "scenes/hub/scenario/NovelInitializer.h"

namespace Ivra::NovelExtension {

// The player of story scenes. Battles reach it through the two interfaces; there is one at most, made when somebody
// asks for it, and it goes with the battle.
class NovelWrapper : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> _scenarioWallCanvas;  // covers what is below while a scene plays
    Engine::Ref<Engine::EventTrigger> _touchEventTrigger;
    Engine::Ref<NovelInitializer> _initializer;
    Engine::Ref<Novel::NovelEngine> _engine;
    RECORD(NovelWrapper, _scenarioWallCanvas, _touchEventTrigger, _initializer, _engine)

    static std::shared_ptr<Scenario::IScenarioExecutable> BuildExecutor();
    static std::shared_ptr<Scenario::IScenarioSystemInitializable> BuildInitializer();
    static void DestroyScenarioEngine();
    // Of all scenes that are loaded.
    static std::vector<std::string> Labels() {
        return _instance ? _instance->_engine->Labels() : std::vector<std::string>();
    }

    bool IsPlaying() const { return isPlaying; }
    // False when there is no such scene.
    bool Start(const std::string& scenarioName);
    void SkipScenario();
    void OnBack();
    // The player learns of a load error once.
    Engine::Routine ShowLoadErrorDialog();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    static NovelWrapper* Instance();
    void ShowWall(bool isShown);

    static inline Engine::Ref<NovelWrapper> _instance;
    bool _isShowScenarioLoadErrorDialog = false;
    bool isPlaying = false;
};

}  // namespace Ivra::NovelExtension
