/*
 * Passes a click on to the button's event while it is active and interactable.
 */
#include "engine/ui/Button.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Engine::Button)

namespace Engine {

void Button::OnPointerClick(PointerEvent& event) {
    if (IsActive() && IsInteractable()) onClick.Invoke();
}

}  // namespace Engine
