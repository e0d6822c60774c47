#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle::BattleTutorial {

// The moments of a battle at which the script of a tutorial may act.
enum class TutorialActionTiming : int32_t {
    WaveStart,
    TurnStart,
    CardChoice,
    NextCardDraw,
    WordCheck,
    PlayerOneAttackAfter,
    WaveEnd,
    EnemyResurrection,
};

}  // namespace Ivra::Scenes::Battle::BattleTutorial
