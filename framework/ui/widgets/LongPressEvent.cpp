#include "framework/ui/widgets/LongPressEvent.h"

#include "engine/assets/Dressing.h"
#include "engine/frame/Time.h"

namespace IVKT::Scene::UI {

void LongPressEvent::OnPointerDown(Engine::PointerEvent&) {
    pressed = IsListening();
    timer = 0;
}

void LongPressEvent::OnPointerClick(Engine::PointerEvent&) {
    EndPress();
    if (IsListening()) onClick.Invoke();
}

void LongPressEvent::EndPress() {
    pressed = false;
    timer = 0;
}

void LongPressEvent::OnFrame() {
    constexpr float kLongPress = 0.5f;
    if (!pressed) return;
    timer += Engine::Time::UnscaledDelta();
    if (timer < kLongPress) return;
    onLongPress.Invoke();
    EndPress();
}

}  // namespace IVKT::Scene::UI

REGISTER_COMPONENT(IVKT::Scene::UI::LongPressEvent)

// Screens use it like a button.
REGISTER_DRESSING(IVKT::Scene::UI::LongPressEvent, [](Engine::Component& widget, const std::string& label) {
    Engine::Dressing::Find(Engine::Button())(widget, label);
})
