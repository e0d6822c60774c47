#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra {
struct UserProperty;
}

namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

// New seats for a room's members, as the host tells them. The names and the order of the fields are those on the wire.
// Each list has an entry for each seat, as it is after the change.
struct MultiPosChangeData {
    static constexpr int32_t DEFAULT_VALUE = -1;  // the answer for entries that don't exist

    int64_t _sendUserId = 0;
    std::vector<int64_t> _ids;              // who sits there; 0 for nobody
    std::vector<int32_t> _roomUserNumbers;  // his number at the relay
    std::vector<int32_t> _fromIndexes;      // where he, or the empty seat, was before; from 1
    std::vector<int32_t> _toIndexes;
    RECORD(MultiPosChangeData, _sendUserId, _ids, _roomUserNumbers, _fromIndexes, _toIndexes)

    int64_t SendUserId() const { return _sendUserId; }
    int64_t Id(int32_t entry) const { return EntryOf(_ids, entry); }
    int32_t RoomUserNo(int32_t entry) const { return EntryOf(_roomUserNumbers, entry); }
    int32_t FromIndex(int32_t entry) const { return EntryOf(_fromIndexes, entry); }
    int32_t ToIndex(int32_t entry) const { return EntryOf(_toIndexes, entry); }

    // Somebody changes places.
    bool IsChange() const;
    // It names nobody who sends it, or a member or a seat twice. Whether it fits the room, the room knows.
    bool IsErrorValidate() const;
    // Where a member sits from now on; 0 when nobody thought of him.
    int32_t SeatOf(const UserProperty& member) const;

private:
    template <class T>
    static T EntryOf(const std::vector<T>& list, int32_t entry) {
        return entry >= 0 && entry < static_cast<int32_t>(list.size()) ? list[static_cast<size_t>(entry)]
                                                                       : DEFAULT_VALUE;
    }
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
