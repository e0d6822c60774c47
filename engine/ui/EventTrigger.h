#pragma once

#include "engine/base/Event.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

// Lets code listen to the pointer events of an object without a component class of its own:
// trigger->onPointerDown.Add([this](PointerEvent& event) { Press(event); });
// It takes events of every kind, with or without listeners: a drag on it does not reach the scroll view above, unless a
// listener hands it on.
class EventTrigger : public Component,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public PointerClickHandler,
                     public PointerEnterHandler,
                     public PointerExitHandler,
                     public DragHandler,
                     public DropHandler,
                     public ScrollHandler {
public:
    Event<PointerEvent&> onPointerDown, onPointerUp, onPointerClick, onPointerEnter, onPointerExit;
    Event<PointerEvent&> onPress, onBeginDrag, onDrag, onEndDrag, onDrop, onScroll;

    void OnPointerDown(PointerEvent& event) override { onPointerDown.Invoke(event); }
    void OnPointerUp(PointerEvent& event) override { onPointerUp.Invoke(event); }
    void OnPointerClick(PointerEvent& event) override { onPointerClick.Invoke(event); }
    void OnPointerEnter(PointerEvent& event) override { onPointerEnter.Invoke(event); }
    void OnPointerExit(PointerEvent& event) override { onPointerExit.Invoke(event); }
    void OnPress(PointerEvent& event) override { onPress.Invoke(event); }
    void OnBeginDrag(PointerEvent& event) override { onBeginDrag.Invoke(event); }
    void OnDrag(PointerEvent& event) override { onDrag.Invoke(event); }
    void OnEndDrag(PointerEvent& event) override { onEndDrag.Invoke(event); }
    void OnDrop(PointerEvent& event) override { onDrop.Invoke(event); }
    void OnScroll(PointerEvent& event) override { onScroll.Invoke(event); }

    RECORD(EventTrigger)
};

}  // namespace Engine
