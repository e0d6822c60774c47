#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// The time that a player has: a minute for his turn in a shared battle, or what a quiz allows. When it is over, the
// battle plays for him. It counts real time.
class DispTimerController : public Engine::Component {
public:
    enum class TurnState : int32_t { None, MyTurn, WaitTurn, OtherTurn };
    static constexpr float TurnTime = 60;

    void StartTimer(bool isLocalPlayer, int32_t activePlayerIndex, std::function<void()> timeOverCallback);
    void StartQuizTimer(std::function<void()> timeOverCallback, float time);
    void StopTimer();
    void PauseTimer(bool pause = true) { isPause = pause; }
    void ResumeTimer() { isPause = false; }
    bool IsPause() const { return isPause; }
    float RemainTime() const { return limitTime - pastTime; }
    Engine::SceneObject* CountDownGo() const { return countDownGo; }

    // Whose turn it is, and how soon it is this player's.
    void SetTimerTextMode(TurnState state);
    void SetTurnPlayerName(const std::string& name);
    void SetWaitTurnNumber(int32_t waitTurn);

protected:
    void OnCreate() override { Reset(); }
    void OnFrame() override;

    struct CountdownItem {
        Engine::TemplateAsset prefab;
        float remainTime = 0;  // from when on it is shown
        bool playFlag = false;
        RECORD(CountdownItem, prefab, remainTime)
    };

    Engine::Ref<Engine::SceneObject> timerGo;
    Engine::Ref<Engine::Text> turnPlayerNameTxt;
    Engine::Ref<Engine::Text> waitTurnNumberTxt;
    Engine::Ref<Engine::SceneObject> nameRootGo;
    Engine::Ref<Engine::SceneObject> waitTurnRootGo;
    std::vector<CountdownItem> countdownItemList;  // the longest time first

public:
    RECORD(DispTimerController, timerGo, turnPlayerNameTxt, waitTurnNumberTxt, nameRootGo, waitTurnRootGo,
           countdownItemList)

private:
    void Reset();
    Engine::Routine CountDown(bool isQuiz, int32_t activePlayerIndex);
    void ShowCountdown();

    bool isPause = false;
    float pastTime = 0;
    float limitTime = 0;
    std::function<void()> timeOverCallback;
    Engine::RoutineHandle timerRoutine;
    Engine::Ref<Engine::SceneObject> countDownGo;
};

}  // namespace Ivra::Scenes::Battle
