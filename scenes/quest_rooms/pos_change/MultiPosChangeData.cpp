#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

namespace {

constexpr size_t kSeats = MultiplayManager::PlayerNum;

bool AreAllSeats(std::vector<int32_t> seats) {
    std::ranges::sort(seats);
    std::vector<int32_t> all(kSeats);
    std::iota(all.begin(), all.end(), 1);
    return seats == all;
}

}  // namespace

MultiPosChangeData MultiPosChangeData::Create(const MultiplayManager::Members& members,
                                              const std::vector<int32_t>& from) {
    MultiPosChangeData data;
    if (const auto& user = Util::Context::data().user) data._sendUserId = user->user_id;
    for (size_t seat = 0; seat < kSeats; ++seat) {
        const auto member = members.find(from.at(seat));
        const bool isTaken = member != members.end();
        data._ids.push_back(isTaken ? member->second->id : 0);
        data._roomUserNumbers.push_back(isTaken ? member->second->roomUserNo : 0);
        data._fromIndexes.push_back(from[seat]);
        data._toIndexes.push_back(static_cast<int32_t>(seat) + 1);
    }
    return data;
}

bool MultiPosChangeData::IsChange() const {
    for (size_t i = 0; i < _ids.size(); ++i) {
        if (_ids[i] > 0 && _fromIndexes[i] != _toIndexes[i]) return true;
    }
    return false;
}

bool MultiPosChangeData::IsErrorValidate() const {
    std::vector<int64_t> ids = _ids;
    std::erase(ids, 0);
    return _ids.size() != kSeats || _roomUserNumbers.size() != kSeats || !AreAllSeats(_fromIndexes) ||
           !AreAllSeats(_toIndexes) || std::set<int64_t>(ids.begin(), ids.end()).size() != ids.size();
}

int32_t MultiPosChangeData::SeatOf(const UserProperty& member) const {
    for (size_t i = 0; i < _ids.size(); ++i) {
        if (_ids[i] == member.id && _roomUserNumbers[i] == member.roomUserNo) return _toIndexes[i];
    }
    return 0;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
