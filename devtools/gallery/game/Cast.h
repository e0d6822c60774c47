#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/cards/CardData.h"

namespace Gallery {

// The cards and things that the scenes of the game's own widgets show. The first use loads the master tables and makes
// a player who owns a few of everything.
class Cast {
public:
    using Card = std::shared_ptr<Ivra::Scenes::Common::CardData>;

    static void Load();
    // The player has come as far as this stage, or beyond it.
    static void OpenStage(int32_t stageId, bool isClear);
    // A card of the player's with these numbers.
    static Card Make(int32_t baseId, int32_t level, int32_t luck);
};

}  // namespace Gallery
