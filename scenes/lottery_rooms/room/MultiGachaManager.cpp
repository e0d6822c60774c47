#include "scenes/lottery_rooms/room/MultiGachaManager.h"

#include <algorithm>

#include "api/actroom/ActRoom.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Status = MultiplayManager::PlayerStatus;

void MultiGachaManager::CreateRoom(int32_t gachaId, MultiplayManager::Finished callback) {
    constexpr int32_t kLotteryRoom = 1;
    const std::string password = IsPassWord ? Password : "";
    MultiplayManager::Instance().CreateRoom(std::move(callback), {.questId = gachaId,
                                                                  .pass = password,
                                                                  .roomType = kLotteryRoom,
                                                                  .is_pass_room = !password.empty(),
                                                                  .isNear = IsNear});
}

void MultiGachaManager::JoinRoom(const Http::ActRoom::ActRoom& room, const std::string& password,
                                 MultiplayManager::Finished callback) {
    MultiplayManager::Instance().JoinRoom(std::move(callback), MultiplayManager::Constants::CONNECT_TYPE_JOIN,
                                          room.host, room.port, room.room_id, password, false);
}

UserProperty* MultiGachaManager::GetMyUserProperty() {
    const auto me = MatchingPlayers().find(MultiplayManager::Instance().myInfo().roomUserIndex);
    return me == MatchingPlayers().end() ? nullptr : me->second.get();
}

bool MultiGachaManager::IsReady(const UserProperty& member) {
    return member.status == static_cast<int32_t>(Status::READY) && !member.changeStatus && !member.isKicked;
}

int32_t MultiGachaManager::CountReadyMatchingPlayer() {
    const auto isReady = [](const auto& seat) { return IsReady(*seat.second); };
    return static_cast<int32_t>(std::ranges::count_if(MatchingPlayers(), isReady));
}

std::vector<const UserProperty*> MultiGachaManager::GetOthersReady() {
    std::vector<const UserProperty*> others;
    for (const auto& [index, member] : MatchingPlayers()) {
        if (member.get() != GetMyUserProperty() && IsReady(*member)) others.push_back(member.get());
    }
    return others;
}

int32_t MultiGachaManager::GetMatchingHostUserId() {
    for (const auto& [index, member] : MatchingPlayers()) {
        if (member->isMaster) return static_cast<int32_t>(member->id);
    }
    return 0;
}

void MultiGachaManager::SyncMyPlayerData() {
    const UserProperty* const me = GetMyUserProperty();
    if (!me) return;
    SendGameData(MultiplayManager::Constants::TARGET_OTHERS, "ReceiveSyncPlayerData",
                 Battle::PlayerReplicationInfo(*me, true));
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room
