#pragma once

#include "framework/ui/widgets/LongPressEvent.h"

namespace IVKT::Scene::UI {

// Reports a press that goes on once for each period that it lasts, and tells single from double clicks. A single click
// is known only when no second one has followed for a while.
class ContinuousLongPressEvent : public LongPressEvent {
public:
    static constexpr float DOUBLE_CLICK_TIME = 0.75f;

    Engine::Event<> onLongPressStart;  // after the first period; onLongPress follows after each further one
    Engine::Event<> onLongPressReleased, onDoubleClick, onDown;
    DERIVED_RECORD(ContinuousLongPressEvent, LongPressEvent, intervalTime_)

    // The length of a period; too short ones become half a second.
    float intervalTime();
    void SetIntervalTime(float seconds) { intervalTime_ = seconds; }
    // How many periods the present press has lasted.
    int continuousCount();

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerExit(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;

protected:
    void OnFrame() override;

private:
    float intervalTimer = 0;
    float intervalTime_ = 0;
    double lastTimeClick = -1e9;
    bool intoLongClick = false;
    bool wasClicked = false;
};

}  // namespace IVKT::Scene::UI
