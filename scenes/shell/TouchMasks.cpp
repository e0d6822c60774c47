#include "scenes/shell/TouchMasks.h"

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Ivra::Scenes::Map::MainMenu {

using Engine::EventSystem;
using Engine::Input;

void TouchMasks::OnPress(Engine::PointerEvent& event) {
    place_ = event.pressPosition;
    pressedAt_ = event.clickTime;
    bool& blocksTouches = GetComponent<Engine::CanvasGroup>()->blocksTouches;
    blocksTouches = false;
    meant_ = EventSystem::ObjectAt(place_);
    blocksTouches = true;
}

void TouchMasks::OnFrame() {
    constexpr double kPatience = 1;  // seconds
    if (!meant_) return;
    const Engine::SceneObject* const there = EventSystem::ObjectAt(place_);
    const bool isInTime = Engine::Time::UnscaledNow() - pressedAt_ < kPatience;
    if (isInTime && there && there->transform->IsChildOf(transform)) return;  // a mask still
    if (isInTime && there == meant_) {
        if (!Input::Touches().empty()) return;  // it may become a drag
        Input::Press(place_);
        Input::Release(place_);
    }
    meant_ = nullptr;
}

}  // namespace Ivra::Scenes::Map::MainMenu

REGISTER_COMPONENT(Ivra::Scenes::Map::MainMenu::TouchMasks)
