#include "battle/flow/Room.h"

namespace Ivra::Scenes::Battle {

bool Room::IsMultiplay() { return false; }
bool Room::IsMasterClient() { return false; }
void Room::DetermineGamePlayers() {}
int64_t Room::Id() { return 0; }
void Room::Enter(Control&) {}
void Room::Leave(Control&, bool) {}
void Room::Disconnect() {}
void Room::SyncCheckConnect(GameManager::BattleSyncIndex) {}

}  // namespace Ivra::Scenes::Battle
