#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Ivra::Scenes::Battle {
struct PlayerReplicationInfo;
}
namespace Ivra::Scenes::Common {
class DeckData;
}

namespace Ivra {

// A member of a room as the game sees them. Copies share the deck.
struct UserProperty {
    int32_t index = 0;       // the seat, from 1
    int32_t roomUserNo = 0;  // the member's number at the relay
    int64_t id = 0;
    int32_t rank = 0;
    std::string name;
    bool isMaster = false;  // hosts the room
    int32_t status = 0;     // a MultiplayManager::PlayerStatus
    bool changeStatus = false;
    bool isKicked = false;
    std::shared_ptr<Scenes::Common::DeckData> deck;
    std::vector<int32_t> stamps;

    // Takes over what the member tells of himself. Without cards in it the deck stays.
    void Update(const Scenes::Battle::PlayerReplicationInfo& info);
};

}  // namespace Ivra
