#pragma once

#include "engine/ui/PointerEvent.h"

namespace Ivra::Scenes::Map::MainMenu {

// The masks that keep touches from a screen which the player sees already, though it isn't ready yet. A tap on them
// isn't lost: once they are gone, it counts for what he saw there, unless something else lies there by then or he has
// waited too long to expect it.
class TouchMasks : public Engine::Component, public Engine::DragHandler {
public:
    RECORD(TouchMasks)

    void OnPress(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent&) override { meant_ = nullptr; }

protected:
    void OnFrame() override;

private:
    Engine::Ref<Engine::SceneObject> meant_;  // what lay there when he tapped
    Engine::Vector2 place_;
    double pressedAt_ = 0;
};

}  // namespace Ivra::Scenes::Map::MainMenu
