#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Common {
class DeckData;
}

// How other screens open the overlay "Map.Quest.Entry.ClearDeck", which shows decks that aren't the player's own yet
// and lets him take one over.
namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck {

enum class DeckEditType : int32_t {
    SampleDeck,
    OtherDeckList,
    LastClearDeck,
    RecommendDeck,              // made for the player, as the next two, which
    RecommendDeckAggregateErr,  // the server had too little to go by for,
    RecommendDeckServerErr,     // or couldn't help with
};
enum class DefaultTabType : int32_t { Left, Right };

struct Argument : Engine::Boxed {
    using DeckPtr = std::shared_ptr<Common::DeckData>;
    using Callback = std::function<void(int32_t)>;

    Argument(DeckEditType type, std::vector<DeckPtr> decks, Callback callback)
        : editType(type), deckList(std::move(decks)), callback(std::move(callback)) {}
    Argument(DeckEditType type, DefaultTabType tab, DeckPtr soloDeck, DeckPtr multiDeck, Callback callback)
        : editType(type),
          defaultTabType(tab),
          deckList{std::move(soloDeck), std::move(multiDeck)},
          callback(std::move(callback)) {}

    DeckEditType editType;
    DefaultTabType defaultTabType = DefaultTabType::Left;
    std::vector<DeckPtr> deckList;  // nullptr where there is none: each keeps its place
    Callback callback;              // the player takes a deck that was made for him
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck
