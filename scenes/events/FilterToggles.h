#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

#include "framework/ui/widgets/CustomToggle.h"

namespace Ivra::Scenes::Map::EventListDialog {

// Switches that choose trials by the element or the rarity of their cards. While none is on, all are chosen.
struct FilterToggle {
    int32_t kind{};  // an element or a rarity
    Engine::Ref<IVKT::GUI::CustomToggle> toggle;
    RECORD(FilterToggle, kind, toggle)
};

class FilterToggles {
public:
    std::vector<FilterToggle> toggles;
    RECORD(FilterToggles, toggles)

    void Init(Engine::Object* listener, const std::function<void()>& onValueChanged) {
        for (const FilterToggle& item : toggles)
            item.toggle->onValueChanged.AddListener(listener, [onValueChanged](bool) { onValueChanged(); });
    }
    bool Passes(int32_t kind) const {
        const auto isOn = [](const FilterToggle& item) { return item.toggle->IsOn(); };
        const auto item = std::ranges::find(toggles, kind, &FilterToggle::kind);
        return std::ranges::none_of(toggles, isOn) || (item != toggles.end() && isOn(*item));
    }
    // Only the elements that the game has unlocked.
    void ShowElements(bool hasMei, bool hasHeaven);
};

}  // namespace Ivra::Scenes::Map::EventListDialog
