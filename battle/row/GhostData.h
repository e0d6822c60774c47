#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "multiplay/battle_sync/ReplicationInfo.h"

namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// A card that hovers over a slot without being placed there.
class GhostData {
public:
    GhostData(std::shared_ptr<Common::CharaData> charaData, BalloonDispMode mode)
        : CharaData(std::move(charaData)), Mode(mode) {}

    std::shared_ptr<Common::CharaData> CharaData;
    BalloonDispMode Mode;
};

}  // namespace Ivra::Scenes::Battle
