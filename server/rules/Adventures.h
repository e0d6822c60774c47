#pragma once

#include <memory>
#include <vector>

#include "api/adventure/Adventure.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "api/master/Wave.h"
#include "server/Call.h"

// Adventures: events with a map of their own and a boss that doesn't always show himself. Some cards draw him near, and
// some hours of the day.
namespace Adventures {

// The player's rank that opens them. Their entrance on the home screen has the same in its template.
constexpr int32_t kRank = 15;
bool AreOpenTo(const Player& player);

// How the player stands in those that run now.
std::vector<std::shared_ptr<Ivra::Http::Adventure::AdventureInfo>> Of(PlayerCall& call);
// The wave in which the boss awaits this deck; nullptr when he hides, or isn't there at all.
const Ivra::Http::Battle::WaveBase* BossOf(PlayerCall& call, const Ivra::Http::Quest::QuestBase& quest, int32_t deckNo);
// The wave that is his, whether he shows himself or not; nullptr when the quest has none.
const Ivra::Http::Battle::WaveBase* WaveOfBoss(const World& world, const Ivra::Http::Quest::QuestBase& quest);

}  // namespace Adventures
