#pragma once

#include "api/battle/BattleEntry.h"
#include "server/Call.h"

// The story scenes that a player has seen to the end of their battle.
struct StoryBook {
    std::vector<int32_t> read;
    RECORD(StoryBook, read)
};

// Which scenes belong to which battles: before the first wave, or after one of the waves. They lie in
// content/server/scenarios.json.
namespace Stories {

// Whoever has read a scene sees it again only if he wants that. Battles that begin with others go without, and leave
// them for one that he fights alone.
void Tell(PlayerCall& call, int32_t questId, Ivra::Http::Battle::BattleEntryResponse& answer);
// Whether a scene of the quest still waits for him.
bool IsUnread(PlayerCall& call, int32_t questId);

}  // namespace Stories
