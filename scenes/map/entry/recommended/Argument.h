#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

// How other screens open the overlay "Map.Quest.Entry.RecommendTop", where a party can be made from decks that won.
namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop {

enum class TransitionFrom : int32_t { QuestEntry, MultiRoomDeck };

struct Argument : Engine::Boxed {
    explicit Argument(TransitionFrom source, std::function<void(bool)> recommendClosed = {})
        : recommendClosed(std::move(recommendClosed)), source(source) {}

    std::function<void(bool)> recommendClosed;
    TransitionFrom source;
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop
