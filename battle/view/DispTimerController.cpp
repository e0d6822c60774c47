/*
 * Runs the countdown for a turn or a quiz answer as one routine, with OnFrame adding up the
 * elapsed time beside it. StartTimer and StartQuizTimer set the limit and the callback, then start
 * CountDown, which has ShowCountdown put up whatever is due in each frame. When the limit is
 * reached, it turns auto play on and then calls the callback. StopTimer ends the routine and
 * clears what both starters share.
 */
#include "battle/view/DispTimerController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/dialogs/QuizSelectKanaView.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

std::string Large(const char* color, const std::string& text) {
    return std::string("<color=") + color + "><size=36>" + text + "</size></color>";
}

// Names can be long, and their letters have a size of their own: the whole line shrinks.
void WriteWithin(Engine::Text& line, const std::string& text) {
    constexpr float kMargins = 24;
    line.SetText(text);
    // Only ever shrinks: with a width of 324 and a text of 400 the scale is (324 - 24) / 400 =
    // 0.75, while a text that fits keeps 1.
    const float scale = std::min(1.f, (line.transform->Size().x - kMargins) / line.PreferredWidth(text));
    line.transform->SetLocalScale({scale, scale, 1});
}

}  // namespace

void DispTimerController::OnFrame() {
    if (!isPause) pastTime += Engine::Time::UnscaledDelta();
}

void DispTimerController::Reset() {
    Engine::SceneObject::Destroy(countDownGo);
    countDownGo = nullptr;
    timerGo->SetActive(false);
    for (CountdownItem& item : countdownItemList) item.playFlag = false;
}

void DispTimerController::StartTimer(bool isLocalPlayer, int32_t activePlayerIndex, std::function<void()> callback) {
    if (Party().IsLocalPlayerOnly()) return;
    // Has to precede the assignments below, since it empties timeOverCallback.
    StopTimer();
    isPause = false;
    limitTime = TurnTime;
    timeOverCallback = std::move(callback);
    timerGo->SetActive(!isLocalPlayer);
    timerRoutine = StartRoutine(CountDown(false, activePlayerIndex));
}

// All letters of an answer share its time.
void DispTimerController::StartQuizTimer(std::function<void()> callback, float time) {
    // Until StopTimer resets the handle, the first time and callback stay in force and new ones
    // are dropped.
    if (timerRoutine.id != 0) return;
    isPause = false;
    limitTime = time;
    timeOverCallback = std::move(callback);
    timerRoutine = StartRoutine(CountDown(true, -1));
}

void DispTimerController::StopTimer() {
    Reset();
    timerRoutine.Stop();
    timerRoutine = {};
    timeOverCallback = nullptr;
}

Routine DispTimerController::CountDown(bool isQuiz, int32_t activePlayerIndex) {
    pastTime = 0;
    // Unless paused, OnFrame adds to pastTime during this second too, so it counts towards the
    // limit.
    if (!isQuiz) co_await Engine::Seconds{1};
    while (pastTime < limitTime) {
        ShowCountdown();
        co_await Engine::NextFrame{};
    }
    UiView().ActiveYourTurn(false);
    if (isQuiz) {
        Quiz::QuizSelectKanaView::Close();
    } else {
        co_await Engine::Seconds{1};
        UiView().OnClickPlayerInfo(activePlayerIndex, false, false, false);
    }
    Game().SetAuto(true);
    // Called through a copy, since the callback may call StopTimer, which empties the member.
    if (const auto callback = timeOverCallback) callback();
}

void DispTimerController::ShowCountdown() {
    for (CountdownItem& item : countdownItemList) {
        // With items at 10 and 5, a remaining time of 9.9 shows the first and skips the second. If
        // a long frame makes both due, the later one replaces the earlier, so the shorter time
        // stays.
        if (item.playFlag || item.remainTime < RemainTime()) continue;
        item.playFlag = true;
        Engine::SceneObject::Destroy(countDownGo);
        countDownGo = item.prefab ? item.prefab->Instantiate(transform) : nullptr;
        Quiz::QuizSelectKanaView::MoveTimer();
    }
}

void DispTimerController::SetTimerTextMode(TurnState state) {
    nameRootGo->SetActive(state == TurnState::WaitTurn || state == TurnState::OtherTurn);
    waitTurnRootGo->SetActive(state == TurnState::WaitTurn);
}

void DispTimerController::SetTurnPlayerName(const std::string& name) {
    WriteWithin(*turnPlayerNameTxt, Large("#f564a0", name) + "さんの番");
}

void DispTimerController::SetWaitTurnNumber(int32_t waitTurn) {
    waitTurnNumberTxt->SetText("あと" + Large("#ffcd00", std::to_string(waitTurn)) + "回で" +
                               Large("#ffcd00", "あなた") + "の番");
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::DispTimerController)
