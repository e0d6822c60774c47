#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Value.h"

namespace Ivra::Http::ActRoom {
struct ActRoom;
}

// How other screens open the overlay "Gacha.Multi.Room".
namespace Ivra::Scenes::Gacha::Multi::Room {

struct Argument : Engine::Boxed {
    Argument(int32_t gachaId, std::shared_ptr<Http::ActRoom::ActRoom> actRoom, std::string password)
        : _gachaId(gachaId), _actRoom(std::move(actRoom)), _password(std::move(password)) {}

    int32_t _gachaId;
    std::shared_ptr<Http::ActRoom::ActRoom> _actRoom;  // the room to enter; without one the player opens his own
    std::string _password;                             // the room's; empty: none
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
