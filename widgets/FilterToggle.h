#pragma once

#include <cstdint>

#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"

namespace Ivra::Scenes::Common {

// A switch of a dialog that narrows a list of cards: an element, a people or a rarity. Rows of them are templates of
// their own ("Prefabs/_Common/UI/filter_elements" and its neighbours).
class FilterToggle : public Engine::Component {
public:
    MEMBER_ENUM(Kind, Element, Race, Rarity)

    Kind kind = Kind::Element;
    int32_t number = 0;  // which one
    Engine::Ref<Engine::Toggle> toggle;
    Engine::Ref<Engine::Image> icon;
    RECORD(FilterToggle, kind, number, toggle, icon)

protected:
    void OnCreate() override;
};

}  // namespace Ivra::Scenes::Common
