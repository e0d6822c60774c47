#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflect/Record.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

// New seats for a room's members, as the host tells them. The names and the order of the fields are those on the wire.
// Each list has an entry for each seat, as it is after the change.
struct MultiPosChangeData {
    int64_t _sendUserId = 0;
    std::vector<int64_t> _ids;              // who sits there; 0 for nobody
    std::vector<int32_t> _roomUserNumbers;  // his number at the relay
    std::vector<int32_t> _fromIndexes;      // where he, or the empty seat, was before; from 1
    std::vector<int32_t> _toIndexes;
    RECORD(MultiPosChangeData, _sendUserId, _ids, _roomUserNumbers, _fromIndexes, _toIndexes)

    // `from` has the old seat of each new one.
    static MultiPosChangeData Create(const MultiplayManager::Members& members, const std::vector<int32_t>& from);

    // Somebody changes places.
    bool IsChange() const;
    // It isn't a change of the seats, or names somebody twice.
    bool IsErrorValidate() const;
    // Where a member sits from now on; 0 when nobody thought of him.
    int32_t SeatOf(const UserProperty& member) const;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
