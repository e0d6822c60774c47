#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "api/card/Card.h"
#include "engine/reflect/Record.h"

namespace Ivra {
struct UserProperty;
}

namespace Ivra::Scenes::Battle {

// A member of a room as he tells the others of himself. The names and the order of the fields are those on the wire.
struct PlayerReplicationInfo {
    int32_t index = 0;
    int32_t roomUserNo = 0;
    int64_t id = 0;
    int32_t rank = 0;
    int32_t deckNo = 0;
    int32_t equipId = 0;
    std::string name;
    bool isMaster = false;
    int32_t status = 0;
    bool changeStatus = false;
    bool isKicked = false;
    std::optional<std::vector<std::shared_ptr<Http::Card::CardInfo>>> cards;  // none: the others keep the known deck
    std::vector<int32_t> stamps;
    RECORD(PlayerReplicationInfo, index, roomUserNo, id, rank, deckNo, equipId, name, isMaster, status, changeStatus,
           isKicked, cards, stamps)

    PlayerReplicationInfo() = default;
    PlayerReplicationInfo(const UserProperty& member, bool sendDeck);
};

}  // namespace Ivra::Scenes::Battle
