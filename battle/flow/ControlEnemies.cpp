// The enemies' turn, and what they laid on the slots.

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/Control.h"

namespace Ivra::Scenes::Battle {

void Control::EnemyAttack_Init() { BeginState(); }

void Control::EnemyAttack_Proc() {
    if (phaseStep_ == end)
        EndState();
    else if (phaseStep_ == start)
        StartRoutine(ProcEnemyAttack());
}

Engine::Routine Control::ProcEnemyAttack() {
    const Phase phase(*this);
    GameManager& game = Game();
    CheckDisconnectAction();
    while (game.IsOpenDisconnectDialog) co_await Engine::NextFrame{};
    co_await StartSyncPreEnemyAttack();

    EnemyManager& enemies = Enemies();
    if (enemies.IsAliveEnemies()) {
        for (const Enemy* enemy : enemies.AllEnemies()) enemies.ActiveTargetMarker(enemy->Index(), false, false, false);
        enemies.SetAttackerListToEnemyThought(attackPlayerList);
        co_await enemies.ExecTurn(attackPlayerList);
    }
    co_await StartSyncEnemyAttack();
    phase.Go(end);
}

void Control::EnemyAttack_Term() { SetModeDirect(Party().IsAlive() ? State::GimmickInvoke : State::BattleEnd); }

void Control::GimmickInvoke_Init() { BeginState(); }

void Control::GimmickInvoke_Proc() {
    if (phaseStep_ == end)
        EndState();
    else if (phaseStep_ == start)
        StartRoutine(ProcGimmickInvoke());
}

Engine::Routine Control::ProcGimmickInvoke() {
    const Phase phase(*this);
    co_await Enemies().OnGimmickInvoke(setPlayerList);
    phase.Go(end);
}

void Control::GimmickInvoke_Term() { SetMode(State::TurnEnd); }

}  // namespace Ivra::Scenes::Battle
