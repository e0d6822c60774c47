/*
 * Turns what the lottery needs into calls of the common room manager, and answers questions about
 * the members from that manager's table of seats. No copy of the members is kept here, so an
 * answer holds only for the moment it is asked. The sending functions name a method and hand over
 * its arguments; on the other side Control receives them and checks the sender and its own state.
 */
#include "scenes/lottery_rooms/room/MultiGachaManager.h"

#include <algorithm>

#include "api/actroom/ActRoom.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Constants = MultiplayManager::Constants;
using Status = MultiplayManager::PlayerStatus;

namespace {

// Class and method travel as text, so the compiler doesn't notice when a receiving method is
// renamed or its parameters change. Both sides have to be changed together.
template <class... Arguments>
void SendGameData(int32_t target, const char* method, const Arguments&... arguments) {
    MultiplayManager::Instance().SendGameData(target, MultiGachaManager::MULTI_GACHA_ROOM_CLASS, method, arguments...);
}

}  // namespace

bool MultiGachaManager::IsNear() {
    const auto& place = MultiplayManager::Instance().locationInfo;
    // A position of exactly 0, 0 counts as unknown. One zero is fine: latitude 0 with longitude 30
    // passes.
    return _isNear && (place.latitude != 0 || place.longitude != 0);
}

void MultiGachaManager::CreateRoom(int32_t gachaId, const std::string& password, MultiplayManager::Finished callback) {
    constexpr int32_t kLotteryRoom = 1;
    // The lottery's id travels as questId. Whether the room has a password follows from the
    // password given, not from IsPassWord.
    MultiplayManager::Instance().CreateRoom(std::move(callback), {.questId = gachaId,
                                                                  .pass = password,
                                                                  .roomType = kLotteryRoom,
                                                                  .is_pass_room = !password.empty(),
                                                                  .isNear = IsNear()});
}

void MultiGachaManager::JoinRoom(const Http::ActRoom::ActRoom& room, const std::string& password,
                                 MultiplayManager::Finished callback) {
    MultiplayManager::Instance().JoinRoom(std::move(callback), Constants::CONNECT_TYPE_JOIN, room.host, room.port,
                                          room.room_id, password, false);
}

MultiGachaManager::Member MultiGachaManager::GetMatchingPlayerByIndex(int32_t index) {
    // MatchingPlayers is the manager's own table, not a copy. Looking up with find leaves it
    // unchanged when nobody has this seat.
    const auto seated = MatchingPlayers().find(index);
    return seated == MatchingPlayers().end() ? nullptr : seated->second;
}

MultiGachaManager::Member MultiGachaManager::GetMyUserProperty() {
    return GetMatchingPlayerByIndex(MultiplayManager::Instance().myInfo().roomUserIndex);
}

// The status alone isn't enough: a member whose changeStatus is set, or who is being put out,
// doesn't count even with READY.
bool MultiGachaManager::IsReady(const UserProperty& member) {
    return member.status == static_cast<int32_t>(Status::READY) && !member.changeStatus && !member.isKicked;
}

// Counts the player himself too if he is ready, unlike GetOtherUserIds. With three ready members,
// him among them, this gives 3 and the list there holds two ids.
int32_t MultiGachaManager::CountReadyMatchingPlayer() {
    const auto isReady = [](const auto& seat) { return IsReady(*seat.second); };
    return static_cast<int32_t>(std::ranges::count_if(MatchingPlayers(), isReady));
}

std::vector<int32_t> MultiGachaManager::GetOtherUserIds() {
    std::vector<int32_t> others;
    for (const auto& [index, member] : MatchingPlayers()) {
        // Compares pointers: GetMyUserProperty returns the very object that sits in the table, so
        // just the player's own seat is left out.
        if (member != GetMyUserProperty() && IsReady(*member)) others.push_back(static_cast<int32_t>(member->id));
    }
    return others;
}

// Reads the present seats, which is why AskWhetherPaid fetches the id before it leaves the
// session.
int32_t MultiGachaManager::GetMatchingHostUserId() {
    for (const auto& [index, member] : MatchingPlayers()) {
        if (member->isMaster) return static_cast<int32_t>(member->id);
    }
    return 0;
}

void MultiGachaManager::SyncPlayerData() {
    // On the host this does nothing, while SyncMyPlayerData works for him as well.
    if (MultiplayManager::Instance().IsMasterClient()) return;
    SyncMyPlayerData();
    SendGameData(Constants::TARGET_OTHERS, "SendPlayerData");
}

void MultiGachaManager::SyncMyPlayerData() {
    const Member me = GetMyUserProperty();
    if (me) SendGameData(Constants::TARGET_OTHERS, "ReceiveSyncPlayerData", Battle::PlayerReplicationInfo(*me, true));
}

void MultiGachaManager::SyncKickedPlayerData(const UserProperty& member) {
    // The flag is set on the copy that is sent, not on the member in the table. Taking him out is
    // up to the caller: LeaveSilentBehind calls this first, then Kick, and then erases the seat.
    Battle::PlayerReplicationInfo told(member, false);
    told.isKicked = true;
    SendGameData(Constants::TARGET_OTHERS, "ReceiveSyncPlayerData", told);
}

void MultiGachaManager::SendGuestGachaSessionId(int32_t gachaSessionId) {
    // A guest takes this up only while matching and only from the host; if he is no longer ready
    // by then, he fails with RoomIsGone.
    SendGameData(Constants::TARGET_OTHERS, "ReceiveGachaSessionId", gachaSessionId);
}

// The id is the sender's own. The host accepts it only if it belongs to the member who is
// speaking.
void MultiGachaManager::SendMasterGuestJoined(int64_t userId) {
    SendGameData(Constants::TARGET_MASTER, "ReceiveGuestJoined", userId);
}

void MultiGachaManager::SendGuestPlayGacha() { SendGameData(Constants::TARGET_OTHERS, "ReceivePlayGacha"); }

void MultiGachaManager::SendMasterGuestDone(int64_t userId) {
    SendGameData(Constants::TARGET_MASTER, "ReceiveGuestDone", userId);
}

void MultiGachaManager::SendPlayerChangeGachaScene(int64_t userId) {
    // Goes to all the others, though one is meant: a receiver ignores it unless the id is his own
    // and he has paid.
    SendGameData(Constants::TARGET_OTHERS, "ReceivePlayerChangeGachaScene", userId);
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room
