#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Competition {

// The map menu's way to the competition, with the time that is left of it. It is there while the menu's other buttons
// are, and a competition runs.
class MenuButton : public Engine::Component {
public:
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Text> term;
    RECORD(MenuButton, button, term)

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void Open();

    float untilNextLook_ = 0;
    bool isMenuShown_ = false;
};

}  // namespace Ivra::Scenes::Competition
