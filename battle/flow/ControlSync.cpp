// Where the members of a shared battle wait for each other. Alone, nobody has to be waited for.

#include <cmath>

#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "data/util/Random.h"
#include "engine/frame/Time.h"

namespace Ivra::Scenes::Battle {

Engine::Routine Control::StartSyncFirst() { co_return; }

Engine::Routine Control::StartSyncPlayer() {
    if (Game().isMultiplay) co_return;
    Util::Random::InitState(static_cast<int32_t>(static_cast<int64_t>(std::floor(Engine::Time::Now() * 1000))), true);
}

Engine::Routine Control::StartSyncTurn() { co_return; }
Engine::Routine Control::StartSyncTurn_Quiz() { co_return; }
Engine::Routine Control::StartSyncSelectCard() { co_return; }
Engine::Routine Control::StartSyncSelectCardMultiQuiz() { co_return; }
Engine::Routine Control::StartSyncCheckWord() { co_return; }
Engine::Routine Control::StartSyncPreEnemyAttack() { co_return; }
Engine::Routine Control::StartSyncEnemyAttack() { co_return; }
Engine::Routine Control::StartSyncWaitTurnEnd() { co_return; }
Engine::Routine Control::StartSyncWaitTurnEnd_Live() { co_return; }
Engine::Routine Control::StartSyncWaitBattleEnd() { co_return; }
Engine::Routine Control::UpdateBattleRoomInfo() { co_return; }

Engine::Routine Control::WaitOnSetCardMultiplay(std::shared_ptr<SelectedCardReplicationInfo>) { co_return; }

// Nothing happens to a room that isn't there.
void Control::CheckDisconnectAction() {}
void Control::QueueEarlyRoomEvents() {}

}  // namespace Ivra::Scenes::Battle
