#pragma once

#include "engine/ui/Scrollbar.h"
#include "engine/ui/Slider.h"

namespace Ivra::Scenes::Common {

// Lets a slider stand in for the handle of a very long list's scroll bar, which would be a hair: each shows where the
// other one is.
class ScrollSlider : public Engine::Component {
public:
    Engine::Ref<Engine::Scrollbar> vscroll;
    Engine::Ref<Engine::Slider> vslider;
    RECORD(ScrollSlider, vscroll, vslider)

protected:
    void OnCreate() override;
};

}  // namespace Ivra::Scenes::Common
