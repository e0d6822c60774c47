#pragma once

#include <functional>

#include "engine/ui/Button.h"

namespace IVKT::GUI {

// A button with a second action for a long press. Neither happens when the finger has moved on.
class CustomButton : public Engine::Button {
public:
    std::function<void()> onClick, onLongClick;
    float LongClickThresholdTime = 1.5f;
    float DistanceDragThreshold = 15;  // in the screen's pixels
    DERIVED_RECORD(CustomButton, Button, LongClickThresholdTime, DistanceDragThreshold)

    // The finger is still where it came down.
    bool ClickDragStatus() const { return (pointerUpPos - pointerDownPos).Length() < DistanceDragThreshold; }
    bool LongClickStatus() const { return LongClickThresholdTime <= clickTimeCounter; }

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    virtual void OnClick();
    virtual void OnLongClick();

protected:
    void OnFrame() override;

private:
    float clickTimeCounter = 0;
    bool buttonPressStatus = false;
    Engine::Vector2 pointerDownPos, pointerUpPos;
};

}  // namespace IVKT::GUI
