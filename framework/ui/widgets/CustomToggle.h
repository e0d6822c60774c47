#pragma once

#include <functional>

#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"

namespace IVKT::GUI {

// A toggle that sounds when it is tapped, and shows a picture while it is switched off.
class CustomToggle : public Engine::Toggle {
public:
    std::function<void()> onPointerClick;  // before the toggle changes
    Engine::OptionalRef<Engine::Image> disableImage;
    DERIVED_RECORD(CustomToggle, Toggle, disableImage)

    void Enable(bool enable);
    void OnPointerClick(Engine::PointerEvent& event) override;
};

}  // namespace IVKT::GUI
