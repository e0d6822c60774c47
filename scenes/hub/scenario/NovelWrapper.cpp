/*
 * Plays story scenes for callers that hold only an executor and an initializer. Both are thin
 * handles on the single NovelWrapper, which is created when the first of them is built. A caller
 * initializes a chapter, then starts a scene by its name. The start waits for loading to end and
 * raises the wall, and its routine ends when OnFrame has seen the engine reach the end of the
 * scene. isPlaying links the two sides.
 */
#include "scenes/hub/scenario/NovelWrapper.h"

#include "battle/flow/Reply.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/hub/scenario/CustomCommands.h"
#include "scenes/hub/scenario/SkipWindow.h"

namespace Ivra::NovelExtension {

namespace {

// These outlive the player: what is asked of one that has gone ends at once.
class Executor : public Scenario::IScenarioExecutable {
public:
    explicit Executor(NovelWrapper* wrapper) : wrapper(wrapper) {}

    bool IsPlaying() const override { return wrapper && wrapper->IsPlaying(); }
    void SkipScenario() override {
        if (wrapper) wrapper->SkipScenario();
    }
    void OnBack() override {
        if (wrapper) wrapper->OnBack();
    }
    Engine::Routine StartScenarioAsync(Scenario::ScenarioDataStructure scenario) override {
        return Play(wrapper, std::move(scenario));
    }

private:
    // Being static, with its arguments copied into the routine, this doesn't need the Executor to
    // live on, which may be a temporary. The wrapper can vanish during a wait, so it is checked
    // again after each one.
    static Engine::Routine Play(Engine::Ref<NovelWrapper> wrapper, Scenario::ScenarioDataStructure scenario) {
        while (wrapper && wrapper->_initializer->IsLoadStart()) co_await Engine::NextFrame{};
        if (!wrapper) co_return;
        if (wrapper->_initializer->IsLoadError()) co_await wrapper->ShowLoadErrorDialog();
        // After a load error the dialog comes first, then this ends, as IsInitialized is false
        // then. It ends without a dialog when nothing was ever initialized or the scene isn't
        // known.
        if (!wrapper || !wrapper->_initializer->IsInitialized() || !wrapper->Start(scenario.scenarioName)) co_return;
        while (wrapper && wrapper->IsPlaying()) co_await Engine::NextFrame{};
    }

    const Engine::Ref<NovelWrapper> wrapper;
};

class Initializer : public Scenario::IScenarioSystemInitializable {
public:
    explicit Initializer(NovelInitializer* initializer) : initializer(initializer) {}

    Engine::Routine InitializeAsync(std::string chapterName) override {
        return initializer ? initializer->InitializeAsync(NovelInitializeParameter(chapterName)) : Nothing();
    }
    bool IsInitialized() const override { return initializer && initializer->IsInitialized(); }
    // Without a player the answers are "not initialized" and "load error", so a caller that asks
    // for both can stop waiting.
    bool IsLoadError() const override { return !initializer || initializer->IsLoadError(); }

private:
    static Engine::Routine Nothing() { co_return; }

    const Engine::Ref<NovelInitializer> initializer;
};

}  // namespace

NovelWrapper* NovelWrapper::Instance() {
    if (!_instance) _instance = ZLKIT::GUI::Manager::Create<NovelWrapper>("Prefabs/Scenario/NovelWrapper");
    return _instance;
}

std::shared_ptr<Scenario::IScenarioExecutable> NovelWrapper::BuildExecutor() {
    return std::make_shared<Executor>(Instance());
}

std::shared_ptr<Scenario::IScenarioSystemInitializable> NovelWrapper::BuildInitializer() {
    NovelWrapper* const wrapper = Instance();
    return std::make_shared<Initializer>(wrapper ? wrapper->_initializer.Get() : nullptr);
}

// The next request for an executor or initializer makes a new player.
void NovelWrapper::DestroyScenarioEngine() {
    if (_instance) Engine::SceneObject::Destroy(_instance->gameObject);
    _instance = nullptr;
}

void NovelWrapper::OnCreate() {
    Novel::makeCustomCommand = &CreateCustomCommand;
    _engine->canvas->camera = ZLKIT::GUI::Manager::CameraUI();
    _touchEventTrigger->onPointerClick.AddListener(this, [this](Engine::PointerEvent&) { _engine->OnInput(); });
    ShowWall(false);
}

void NovelWrapper::ShowWall(bool isShown) {
    _scenarioWallCanvas->SetActive(isShown);
    _touchEventTrigger->gameObject->SetActive(isShown);
}

bool NovelWrapper::Start(const std::string& scenarioName) {
    // The jump comes first: an unknown name leaves the wall and isPlaying as they were.
    if (!_engine->JumpScenario(scenarioName)) return false;
    ShowWall(true);
    isPlaying = true;
    return true;
}

void NovelWrapper::OnFrame() {
    // The end is found by asking in each frame, whether the scene ran out or was skipped. Clearing
    // isPlaying lets the executor's routine end.
    if (!isPlaying || !_engine->IsEndScenario()) return;
    isPlaying = false;
    ShowWall(false);
}

void NovelWrapper::SkipScenario() {
    if (!_engine->IsEndScenario()) _engine->Skip();
}

void NovelWrapper::OnBack() { _engine->backController->Back(); }

Engine::Routine NovelWrapper::ShowLoadErrorDialog() {
    using namespace Scenes::Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    // The exchange sets the flag and returns its old value: false for the first call, which goes
    // on, and true for later ones, which end at once. The flag belongs to this player, so a new
    // one would show the dialog again.
    if (std::exchange(_isShowScenarioLoadErrorDialog, true)) co_return;
    Scenes::Battle::Reply hasClosed;
    const auto closed = [done = hasClosed.Callback()](int32_t) { done(); };
    const Buttons buttons{Button::Close()};
    const auto argument = std::make_shared<Argument>(TextTable::GetText("scenario_load_error_title"),
                                                     TextTable::GetText("scenario_load_error_body"), closed,
                                                     Size::Medium, true, false, buttons);
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", argument);
    co_await hasClosed.Wait();
}

}  // namespace Ivra::NovelExtension

REGISTER_COMPONENT(Ivra::NovelExtension::NovelWrapper)
VIEW_TEMPLATE("Prefabs/Scenario/NovelWrapper", Ivra::NovelExtension::NovelWrapper)
