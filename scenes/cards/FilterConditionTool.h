#pragma once

#include <memory>
#include <vector>

#include "scenes/cards/conditions/Choices.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Common::CardFilter {

// Narrows the player's cards down to those that fit his choices: all that he has chosen, but only one of the choices
// within a row or a chooser.
class FilterConditionTool {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;

    static bool IsSelected(FilterType type) { return !FilterChoice::Selected(type).empty(); }
    static bool CheckIsAnySelected();

    // With the choice for it, also a sample of each card that the player doesn't have in any form.
    static Cards GetFilteredCardList();
    // Makes them the list that the screens about cards show, in the order that the player has chosen.
    static const Cards& DoSelect();
};

}  // namespace Ivra::Scenes::Common::CardFilter
