#pragma once

#include <cstdint>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Map {

// A small mark on a button: something is waiting behind it.
struct Badge {
    Engine::Ref<Engine::SceneObject> panel;
    Engine::Ref<Engine::Text> textNumber;
    RECORD(Badge, panel, textNumber)

    static constexpr const char* Attention = "!";

    void isActive(bool isShown) const {
        if (panel) panel->SetActive(isShown);
    }
    void Show(const std::string& text) const {
        isActive(!text.empty());
        if (textNumber) textNumber->SetText(text);
    }
    // Nothing for 0.
    static std::string CountText(int32_t count) {
        if (count <= 0) return "";
        return count < 100 ? std::to_string(count) : "99+";
    }
};

}  // namespace Ivra::Scenes::Map
