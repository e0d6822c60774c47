#pragma once

#include <vector>

#include "api/home/UserLevelReward.h"
#include "server/Call.h"

// What players get for their ranks.
namespace Ranks {

const std::vector<Ivra::Http::Home::UserLevelReward>& Rewards();
// Those for the ranks after `before`, up to `after`.
void Reward(Call& call, Player& player, int32_t before, int32_t after);

}  // namespace Ranks
