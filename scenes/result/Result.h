#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/flow/ResultArgument.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/result/Model.h"

namespace Ivra::Http::Battle {
struct BattleResultResponse;
}

// The scene "Result": reports a battle to the server and shows one after the other what it has brought. Each of these
// screens is an overlay of its own.
namespace Ivra::Scenes::Result {

class Scene;

// Lies over all screens of the sequence: the ground behind them, and the button that shortens it.
class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickSkipButton;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> skipButton;
    Engine::Ref<Engine::SceneObject> skipOnObj, skipOffObj;
    Engine::Ref<Engine::Text> skipOnText, skipOffText;
    RECORD(View, skipButton, skipOnObj, skipOffObj, skipOnText, skipOffText)

    static View* Create(const std::string& group);
    void SetSkipButtonOnOff(bool isSkipOn);
    void SetActiveSkipButton(bool isShown) { skipButton->gameObject->SetActive(isShown); }

private:
    void OnClickSkipButton();
};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Request, NewWord, Collect, BattlePass, Mission, Exp, Reward, Amulet, Evolve, Retry, Term)

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;
    Engine::Ref<View> view_;

    void OnStart();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    // What an answer or a closed screen leads on to: nothing more once the player is taken somewhere else.
    void GoOn(State next);
    void Request_Init();
    void NewWord_Init();
    void Collect_Init();
    void BattlePass_Init();
    void Mission_Init();
    void Exp_Init();
    void Reward_Init();
    void Amulet_Init();
    void Evolve_Init();
    void Retry_Init();
    void Term_Init();

    void CallbackRequestBattleResult(std::shared_ptr<Http::Battle::BattleResultResponse> answer);
    // Opens a screen of the sequence, with an argument made from what it is to call in the end. Screens that this
    // client doesn't have are passed over.
    template <class Argument, class... Rest>
    void Open(const char* scene, State next, bool canBeClosed, Rest... rest);
    void CallbackResultEvolve(bool select_evolve);
    // True when the tutorial takes the player to the lottery.
    static bool StartsLotteryLesson();
    void OnClickSkipButton();
    static void CloseCurrentScene();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::string nextScene_ = "Connection";
    Engine::Value nextArg;
    std::shared_ptr<Http::Battle::BattleResultResponse> response;
    bool canCloseState = false;  // the skip button closes the open screen at once
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result
