#pragma once

#include <string>
#include <utility>

#include "engine/base/Value.h"

// How other screens open the overlay "QRCode", which shows a deck as a QR code and reads such codes.
namespace Ivra::Scenes::QRCode {

struct Argument : Engine::Boxed {
    explicit Argument(std::string deckidstring) : deckidstring(std::move(deckidstring)) {}

    std::string deckidstring;  // "plemxdeck:" and the base ids of the twelve places, 0 for an empty one
};

}  // namespace Ivra::Scenes::QRCode
