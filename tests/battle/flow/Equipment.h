#pragma once

#include <cstdint>
#include <memory>

#include "api/card/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"

namespace Ivra::Scenes::Battle {

// The player's deck goes into its battles with this piece of equipment.
inline void TakeEquipment(int32_t id) {
    Util::IDataRepository& store = Util::Context::data();
    const auto before = store.selectedUserDeck();
    auto deck = std::make_shared<Http::Card::Deck>();
    deck->deck_no = before->deckNo;
    deck->equip_item_id = id;
    for (const auto& card : before->cards) deck->cards.push_back(card->individual);
    store.UpdateDeckData(deck);
}

}  // namespace Ivra::Scenes::Battle
