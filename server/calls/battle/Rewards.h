#pragma once

#include "api/battle/BattleResult.h"
#include "api/quest/Quest.h"
#include "server/Call.h"

// Gives the player all that a battle which he has won brings: for its tasks, from the enemies, and from the quest. What
// the quest holds ready for playing fast, with others and so on comes with its cause.
void EarnRewards(PlayerCall& call, const Ivra::Http::Quest::QuestBase& quest, bool isFirst,
                 Ivra::Http::Battle::BattleResultResponse& answer);
