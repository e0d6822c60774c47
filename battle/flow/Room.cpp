#include "battle/flow/Room.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "battle/flow/GameMultiplay.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Battle {

using Constants = MultiplayManager::Constants;
using UserInfo = RoomRelay::WebSocket::Define::UserInfo;

namespace {

MultiplayManager& Session() { return MultiplayManager::Instance(); }

template <class... Arguments>
void Call(int32_t target, const char* className, const char* method, const Arguments&... arguments) {
    if (Game().isMultiplay) Session().SendGameData(target, className, method, arguments...);
}

}  // namespace

bool Room::IsMultiplay() { return Session().IsMultiplay(); }
bool Room::IsMasterClient() { return Session().IsMasterClient(); }
int64_t Room::Id() { return Session().roomInfo().roomId; }

void Room::Enter(Control& control) {
    MultiplayManager& room = Session();
    const Engine::Ref<Control> self = &control;
    const auto onLost = [self] {
        if (self) self->AddDisconnectEvent();
    };
    room.AddRecieverInstance(control);
    room.AddDisconnectEvent(onLost);
    room.AddTerminateEvent(onLost);
    room.AddChangeMasterEvent([self] {
        if (self) self->AddChangeMasterEvent();
    });
    room.AddLeaveEvent([self](const UserInfo& member) {
        if (self) self->AddLeaveEvent(member);
    });
}

void Room::StopEvents() {
    MultiplayManager& room = Session();
    room.RemoveChangeMasterEvent();
    room.RemoveLeaveEvent();
    room.RemoveDisconnectEvent();
    room.RemoveTerminateEvent();
}

void Room::Leave(Control& control, bool wasShared) {
    if (wasShared) Session().Players().clear();
    Session().RemoveRecieverInstance(control);
    StopEvents();
    Disconnect();
}

void Room::Disconnect() { Session().Disconnect(false); }

bool Room::IsHostSpeaking() {
    return std::ranges::any_of(Session().Players(), [](const auto& place) {
        return place.second->isMaster && place.second->roomUserNo == Session().Speaker();
    });
}

bool Room::IsSpeaker(const Player& player) {
    return player.property && player.property->roomUserNo == Session().Speaker();
}

bool Room::MaySpeakFor(const Player* player) {
    return player && (IsSpeaker(*player) || (player->IsDisconnected && IsHostSpeaking()));
}

void Room::SyncActivateEquipAbility() {
    Call(Constants::TARGET_OTHERS, Control::ClassName, "RpcSyncActivateEquipAbility");
}

void Room::SendEndBgm(int32_t playerIndex) {
    Call(Constants::TARGET_OTHERS, GameMultiplay::ClassName, "RpcEndBgm", playerIndex);
}

void Room::SyncTargetEnemy(int32_t enemyIndex) {
    if (!Game().isMultiplay) return;
    const auto point = static_cast<int32_t>(GameManager::BattleSyncIndex::CheckWord);
    Call(Constants::TARGET_OTHERS, GameMultiplay::ClassName, "RpcTargetMarker",
         Game().CreateTargetReplicationInfo(enemyIndex, point));
}

void Room::SyncSelectedGhost(const SelectedGhostReplicationInfo& info) {
    Call(Constants::TARGET_OTHERS, GameMultiplay::ClassName, "RpcSyncSelectedGhost", info);
}

void Room::SyncSelectedCard(const SelectedCardReplicationInfo& info) {
    Call(Constants::TARGET_OTHERS, GameMultiplay::ClassName, "RpcSyncSelectedCard", info);
}

void Room::SendStamp(int32_t stampId, int32_t tabIndex, bool isGreeting, bool isThanks) {
    Call(Constants::TARGET_OTHERS, Control::ClassName, "RpcDisplayStamp", stampId, tabIndex, isGreeting, isThanks);
}

void Room::SendTargetChange(int32_t tabIndex) {
    Call(Constants::TARGET_OTHERS, Control::ClassName, "RpcDisplayStampChangeTarget", tabIndex);
}

void Room::SendContinue(bool isHostContinue) {
    Call(Constants::TARGET_OTHERS, Control::ClassName, "RpcContinue", isHostContinue);
}

void Room::SyncCheckConnect(GameManager::BattleSyncIndex index) {
    if (!Game().isMultiplay) return;
    Call(Constants::TARGET_OTHERS, GameMultiplay::ClassName, "RpcCheckConnect",
         Game().CreateBattleSyncReplicationInfo(static_cast<int32_t>(index)));
}

}  // namespace Ivra::Scenes::Battle
