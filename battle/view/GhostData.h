#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// Why a card hovers over a slot: the player drags it, another player asks for it, or it is a hint.
enum class BalloonDispMode : int32_t { None, Request, Hint };

// A card that hovers over a slot without being placed there.
class GhostData {
public:
    GhostData(std::shared_ptr<Common::CharaData> charaData, BalloonDispMode mode) : CharaData(std::move(charaData)), Mode(mode) {}

    std::shared_ptr<Common::CharaData> CharaData;
    BalloonDispMode Mode;
};

}  // namespace Ivra::Scenes::Battle
