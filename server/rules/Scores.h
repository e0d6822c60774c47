#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/homework/Homework.h"
#include "api/ranking/Ranking.h"
#include "server/Call.h"

// What players count up in an event: points of the word collection, defeats of an adventure's boss, floors of the
// tower. It earns rewards on the way, and a place among all players.
namespace Scores {

int32_t Of(PlayerCall& call, int32_t eventId);
void Add(PlayerCall& call, int32_t eventId, int32_t points);
// Sends what lies between two scores into the player's present box.
void Reward(PlayerCall& call, int32_t eventId, int32_t before, int32_t after);

// The event's rewards, with the score at which each is reached.
std::vector<std::shared_ptr<Ivra::Http::Homework::HomeworkInfo>> RewardsOf(const World& world, int32_t eventId,
                                                                           int32_t score);
// Everybody who has a score, the best first. No two share a place.
std::vector<std::shared_ptr<Ivra::Http::Ranking::User>> Ranking(PlayerCall& call, int32_t eventId);
// 0 for a player without a score.
int32_t PlaceOf(PlayerCall& call, int32_t eventId);

}  // namespace Scores
