#include "battle/flow/Room.h"

namespace Ivra::Scenes::Battle {

bool Room::IsMultiplay() { return false; }
bool Room::IsMasterClient() { return false; }
void Room::DetermineGamePlayers() {}
int64_t Room::Id() { return 0; }
void Room::Enter(Control&) {}
void Room::Leave(Control&, bool) {}
void Room::Disconnect() {}
void Room::StopEvents() {}
void Room::SyncActivateEquipAbility() {}
void Room::SendEndBgm(int32_t) {}
void Room::SyncTargetEnemy(int32_t) {}
void Room::SyncSelectedGhost(const SelectedGhostReplicationInfo&) {}
void Room::SyncSelectedCard(const SelectedCardReplicationInfo&) {}
void Room::SendStamp(int32_t, int32_t, bool, bool) {}
void Room::SendTargetChange(int32_t) {}
void Room::SendContinue(bool) {}
void Room::SyncCheckConnect(GameManager::BattleSyncIndex) {}

}  // namespace Ivra::Scenes::Battle
