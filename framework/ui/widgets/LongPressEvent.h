#pragma once

#include "engine/base/Event.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"

namespace IVKT::Scene::UI {

// Tells a long press (half a second) from a click.
class LongPressEvent : public Engine::Component,
                       public Engine::PointerDownHandler,
                       public Engine::PointerUpHandler,
                       public Engine::PointerExitHandler,
                       public Engine::PointerClickHandler {
public:
    Engine::Event<> onLongPress, onClick;
    RECORD(LongPressEvent, button)

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override { EndPress(); }
    void OnPointerExit(Engine::PointerEvent& event) override { EndPress(); }
    void OnPointerClick(Engine::PointerEvent& event) override;

protected:
    void OnFrame() override;
    void OnDisable() override { EndPress(); }

    bool IsListening() const { return !button || button->IsInteractable(); }
    void EndPress();

    float timer = 0;  // seconds since the finger came down
    bool pressed = false;
    Engine::OptionalRef<Engine::Button> button;  // while it is switched off, a press begins nothing
};

}  // namespace IVKT::Scene::UI
