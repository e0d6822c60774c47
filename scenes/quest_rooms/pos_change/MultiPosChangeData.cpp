#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"

#include <algorithm>

#include "multiplay/session/UserProperty.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

namespace {

// Empty seats don't count.
template <class T>
bool HasDouble(const std::vector<T>& list) {
    const auto isDouble = [&list](T value) { return value > 0 && std::ranges::count(list, value) > 1; };
    return std::ranges::any_of(list, isDouble);
}

}  // namespace

bool MultiPosChangeData::IsChange() const {
    for (int32_t entry = 0; entry < static_cast<int32_t>(_ids.size()); ++entry) {
        if (Id(entry) > 0 && FromIndex(entry) != ToIndex(entry)) return true;
    }
    return false;
}

bool MultiPosChangeData::IsErrorValidate() const {
    return _ids.empty() || _toIndexes.empty() || _fromIndexes.empty() || _sendUserId <= 0 || HasDouble(_ids) ||
           HasDouble(_toIndexes) || HasDouble(_fromIndexes);
}

int32_t MultiPosChangeData::SeatOf(const UserProperty& member) const {
    for (int32_t entry = 0; entry < static_cast<int32_t>(_ids.size()); ++entry) {
        if (Id(entry) == member.id && RoomUserNo(entry) == member.roomUserNo) return ToIndex(entry);
    }
    return 0;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
