/*
 * Tells a click from a long press. A press starts the clock, OnFrame runs the long action as soon
 * as the time is reached, and the release runs the short one. Both clear buttonPressStatus first,
 * so one press never causes both.
 */
#include "framework/ui/widgets/CustomButton.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace IVKT::GUI {

void CustomButton::OnPointerDown(Engine::PointerEvent& event) {
    Button::OnPointerDown(event);
    buttonPressStatus = IsInteractable();
    clickTimeCounter = 0;
    // Both start equal, or the place of the last release would count as movement in OnFrame.
    pointerDownPos = pointerUpPos = event.position;
}

void CustomButton::OnFrame() {
    if (!buttonPressStatus) return;
    clickTimeCounter += Engine::Time::Delta();
    if (!ClickDragStatus() || !LongClickStatus()) return;
    buttonPressStatus = false;
    OnLongClick();
}

void CustomButton::OnPointerUp(Engine::PointerEvent& event) {
    Button::OnPointerUp(event);
    pointerUpPos = event.position;
    // The press may have ended before: with the long click, or because a scroll view has taken the finger.
    const bool isClick = std::exchange(buttonPressStatus, false) && event.isClickPossible;
    // With the defaults, 1.2 seconds and 10 pixels make a click; 1.5 seconds or 15 pixels are too
    // much.
    if (isClick && ClickDragStatus() && !LongClickStatus()) OnClick();
}

void CustomButton::OnClick() {
    // Runs a copy, since the callback may replace onClick.
    if (const auto callback = onClick) callback();
}

void CustomButton::OnLongClick() {
    if (const auto callback = onLongClick) callback();
}

}  // namespace IVKT::GUI

REGISTER_COMPONENT(IVKT::GUI::CustomButton)
