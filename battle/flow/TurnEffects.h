#pragma once

#include "battle/damage/AttackParam.h"
#include "engine/object/Routine.h"

namespace Ivra::Scenes::Battle {

// What bad states and abilities do to hit points at fixed points of the turn: before each card, and at the turn's end.
// `placed` are the cards of the turn.
class TurnEffects {
public:
    // Burning strikes once for each card, however often its place is asked for.
    static Engine::Routine ExecBadStatus();
    // Debilitation and poison; then a turn has passed for all bad states.
    static Engine::Routine TurnBadStatusProc(Attackers placed);
    // Abilities pay the enemies back.
    static Engine::Routine TurnEndDamageProc(Attackers placed, bool isQuiz);
};

}  // namespace Ivra::Scenes::Battle
