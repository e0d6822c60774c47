#pragma once

#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Scenes::MiniGame::Tapping {

class Model;

// What lies over the pad after a play: the rank that was reached, and what to do with the count. Sharing it earns
// another play; reporting it, the reward, and only then the player may leave.
class ResultView : public Engine::Component {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnRetry, btnRetryShare, btnDecide, btnClose, btnGacha, btnShare;
    Engine::Ref<Engine::Text> txtRankTitle;
    RECORD(ResultView, btnRetry, btnRetryShare, btnDecide, btnClose, btnGacha, btnShare, txtRankTitle)

    MEMBER_ENUM(DispMode, RESULT, RETRY, DECIDE)
    void SetupDispMode(DispMode mode);  // DECIDE stays

private:
    DispMode diapMode = DispMode::RETRY;
};

// Runs it. Lives as long as the play, whose control owns it.
class ResultControl {
public:
    enum class Transition { Close, Reload, Gacha };

    ResultControl(Engine::Component& owner, Model& model, std::function<void(Transition)> onFinishResult);

    void ShowResult(Engine::Transform* root);

private:
    // One thing at a time.
    void Bind(IVKT::Scene::UI::ButtonCommon& button, const char* label, void (ResultControl::*action)());
    void Retry() { onFinishResult(Transition::Reload); }
    void Close() { onFinishResult(Transition::Close); }
    void GoToLottery() { onFinishResult(Transition::Gacha); }
    void AskToShare();
    void AskToDecide();
    void Share();
    void Ask(bool isDecision, void (ResultControl::*agreed)());
    void ShareForRetry() { OpenTwitter(true); }
    void OpenTwitter(bool isRetry);
    void ExecResultConnection();
    static Engine::Routine PlayRankSE(std::string cueName);

    Engine::Component& owner;
    Model& gameModel;
    Engine::Ref<ResultView> resultView;
    bool btnEnabled = true;
    std::function<void(Transition)> onFinishResult;
};

}  // namespace Ivra::Scenes::MiniGame::Tapping
