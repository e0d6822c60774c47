/*
 * Splits a press into periods and sorts clicks into single, double and long. OnFrame uses
 * intervalTimer for two things: the current period while pressed, and the wait after a click
 * otherwise. OnPointerClick only notes a single click in wasClicked; OnFrame passes it to the base
 * class once the wait is over.
 */
#include "framework/ui/widgets/ContinuousLongPressEvent.h"

#include <cmath>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace IVKT::Scene::UI {

using Engine::PointerEvent;

float ContinuousLongPressEvent::intervalTime() {
    constexpr float kShortest = 0.01f, kDefault = 0.5f;
    // Also catches the initial 0, which would make continuousCount divide by zero.
    if (intervalTime_ < kShortest) intervalTime_ = kDefault;
    return intervalTime_;
}

int ContinuousLongPressEvent::continuousCount() {
    constexpr float kRounding = 1e-3f;  // what many small frames may lack to a whole period
    // With periods of 0.5, a timer at 1.4999 counts as 3, not 2.
    return static_cast<int>(std::floor(timer / intervalTime() + kRounding));
}

void ContinuousLongPressEvent::OnPointerDown(PointerEvent& event) {
    if (!IsListening()) return;
    intervalTimer = 0;
    intoLongClick = false;
    onDown.Invoke();
    LongPressEvent::OnPointerDown(event);
}

void ContinuousLongPressEvent::OnPointerUp(PointerEvent& event) {
    intervalTimer = 0;
    if (intoLongClick) {
        // Drops a single click still waiting from before this long press.
        wasClicked = false;
        onLongPressReleased.Invoke();
    }
    LongPressEvent::OnPointerUp(event);
}

void ContinuousLongPressEvent::OnPointerExit(PointerEvent& event) {
    intervalTimer = 0;
    LongPressEvent::OnPointerExit(event);
}

void ContinuousLongPressEvent::OnPointerClick(PointerEvent& event) {
    if (!IsListening()) return;
    intervalTimer = 0;
    EndPress();
    // Clicks at 10.0 and 10.3 seconds make a double one, and the waiting single click is dropped.
    const bool isDouble = event.clickTime - lastTimeClick < DOUBLE_CLICK_TIME;
    const bool isLong = std::exchange(intoLongClick, false);
    lastTimeClick = event.clickTime;
    wasClicked = !isDouble && (wasClicked || !isLong);
    if (isDouble) onDoubleClick.Invoke();
}

void ContinuousLongPressEvent::OnFrame() {
    intervalTimer += Engine::Time::UnscaledDelta();
    if (pressed) {
        timer += Engine::Time::UnscaledDelta();
        if (intervalTimer < intervalTime()) return;
        const bool isFirst = !std::exchange(intoLongClick, true);
        // Keeps the remainder, so periods don't drift: 0.52 leaves 0.02. After a long frame,
        // further periods follow one per frame.
        intervalTimer -= intervalTime();
        (isFirst ? onLongPressStart : onLongPress).Invoke();
    } else if (wasClicked && intervalTimer > DOUBLE_CLICK_TIME / 2) {
        wasClicked = false;
        PointerEvent click;
        LongPressEvent::OnPointerClick(click);
    }
}

}  // namespace IVKT::Scene::UI

REGISTER_COMPONENT(IVKT::Scene::UI::ContinuousLongPressEvent)
