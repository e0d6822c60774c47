#include "scenes/events/FilterToggles.h"

#include "data/cards/CardElement.h"

namespace Ivra::Scenes::Map::EventListDialog {

void FilterToggles::ShowElements(bool hasMei, bool hasHeaven) {
    for (const FilterToggle& item : toggles) {
        const auto element = static_cast<CardElement>(item.kind);
        item.toggle->gameObject->SetActive(element == CardElement::Mei      ? hasMei
                                           : element == CardElement::Heaven ? hasHeaven
                                                                            : true);
    }
}

}  // namespace Ivra::Scenes::Map::EventListDialog
