#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "multiplay/session/UserProperty.h"

namespace Ivra {

// The room in which players meet for a shared battle.
class MultiplayManager {
public:
    using Members = std::map<int32_t, std::shared_ptr<UserProperty>>;

    // The members of the room by their seats; none outside a room.
    static Members& Players() {
        static Members players;
        return players;
    }
    static const Members& PlayersOrNone() { return Players(); }

    // How busy the relay is, for the server's statistics; -1 without a connection to it.
    static int32_t GetTotalActiveRooms() { return -1; }
    static int32_t GetTotalActiveUsers() { return -1; }
};

}  // namespace Ivra
