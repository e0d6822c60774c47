#include "multiplay/session/MultiplayManager.h"

#include <algorithm>

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"

namespace Ivra {

using Scenes::Battle::PlayerReplicationInfo;
using Util::Context;

namespace {

constexpr const char* kRoomScreen = "Ivra.Scenes.Map.Quest.Multi.Room.Control";

const MultiplayManager::UserInfo kNobody{.roomUserNo = -1};

}  // namespace

MultiplayManager& MultiplayManager::Instance() {
    if (!instance_) Engine::SceneObject::Create("MultiplayManager")->AddComponent<MultiplayManager>();
    return *instance_;
}

void MultiplayManager::OnCreate() {
    if (!instance_) instance_ = this;
    initMultiplayManager();
}

void MultiplayManager::OnDestroy() {
    if (instance_ == this) instance_ = nullptr;
}

void MultiplayManager::initMultiplayManager() {
    roomId = 0;
    players_.clear();
    reciever_.AllClear();
    for (const auto& component : gameObject->Components()) {
        if (auto* receiver = dynamic_cast<IVKT::Reflector::Receiver*>(component.get())) reciever_.AddEvent(*receiver);
    }
}

// Members.

std::vector<std::shared_ptr<UserProperty>> MultiplayManager::PlayerProperties() const {
    std::vector<std::shared_ptr<UserProperty>> members;
    for (const auto& [index, member] : players_) members.push_back(member);
    return members;
}

bool MultiplayManager::IsMultiplay() const {
    return std::ranges::count_if(players_, [](const auto& seat) {
               return seat.second && seat.second->status == static_cast<int32_t>(PlayerStatus::READY);
           }) > 1;
}

std::shared_ptr<UserProperty> MultiplayManager::SetPlayerData(const PlayerReplicationInfo& info) {
    auto& member = players_[info.index];
    if (!member) member = std::make_shared<UserProperty>();
    member->Update(info);
    return member;
}

void MultiplayManager::SyncPlayerData(const UserProperty& member, bool sendDeck) {
    PlayerReplicationInfo info(member, sendDeck);
    if (sendDeck && member.deck) info.equipId = member.deck->equipId;
    SendGameData(Constants::TARGET_OTHERS, kRoomScreen, "ReceiveSyncPlayerData", info);
}

void MultiplayManager::SyncPlayers() { SendGameData(Constants::TARGET_OTHERS, kRoomScreen, "SendPlayerData"); }

void MultiplayManager::SyncRoomInitInfo() {
    if (IsMasterClient()) return;
    const auto me = players_.find(myInfo().roomUserIndex);
    if (me == players_.end() || !me->second) return;
    SyncPlayerData(*me->second, true);
    SyncPlayers();
}

std::shared_ptr<UserProperty> MultiplayManager::SetUserProperty(const UserInfo& me) const {
    auto member = std::make_shared<UserProperty>();
    member->index = me.roomUserIndex;
    member->roomUserNo = me.roomUserNo;
    member->isMaster = me.isMaster;
    if (const auto& user = Context::data().user) {
        member->id = user->user_id;
        member->rank = user->rank;
        member->name = user->name;
    }
    member->status = static_cast<int32_t>(me.isMaster ? PlayerStatus::READY : PlayerStatus::NONE);
    member->deck = Context::data().selectedUserDeck();
    return member;
}

// The relay isn't there yet: this player is alone.

void MultiplayManager::CreateRoom(Finished finished, RoomOrder) { finished(kNobody, -1, ""); }
void MultiplayManager::JoinRoom(Finished finished, int32_t, const std::string&, int32_t, int64_t, const std::string&,
                                bool) {
    finished(kNobody, -1, "");
}
void MultiplayManager::Disconnect(bool) {
    players_.clear();
    roomInfo_ = {};
    reciever_.AllClear();
}
void MultiplayManager::CloseRoom(int64_t, bool, bool, std::function<void()> callback) {
    if (callback) callback();
}
void MultiplayManager::RefuseJoin() {}
bool MultiplayManager::Kick(int32_t) { return false; }
bool MultiplayManager::KickByUserNo(int32_t) { return false; }
int32_t MultiplayManager::GetTotalActiveRooms() const { return -1; }
int32_t MultiplayManager::GetTotalActiveUsers() const { return -1; }
int32_t MultiplayManager::GetPlayerCount() const { return 0; }
void MultiplayManager::UpdateUserInfoList(const std::vector<std::shared_ptr<UserProperty>>&) {}
void MultiplayManager::SendText(int32_t, std::string) {}
int32_t MultiplayManager::Speaker() const { return 0; }
void MultiplayManager::AddJoinEvent(MemberHandler) {}
void MultiplayManager::AddLeaveEvent(MemberHandler) {}
void MultiplayManager::AddChangeMasterEvent(Handler) {}
void MultiplayManager::AddDisconnectEvent(Handler) {}
void MultiplayManager::AddTerminateEvent(Handler) {}

}  // namespace Ivra
