#pragma once

#include <cstdint>
#include <memory>

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Common::DeckEdit {

// The player's card as it goes into a deck: in its second form if that is the wanted one and the card has learned to
// change, otherwise in its own. His record stays as it is.
std::shared_ptr<CardData> InForm(const CardData& own, int32_t wantedBaseId);

}  // namespace Ivra::Scenes::Common::DeckEdit
