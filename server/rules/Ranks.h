#pragma once

#include <memory>
#include <vector>

#include "api/home/UserLevelReward.h"
#include "api/master/Item.h"
#include "server/Call.h"

// What players get for their ranks.
namespace Ranks {

const std::vector<Ivra::Http::Home::UserLevelReward>& Rewards();
// Gives him those for the ranks after `before`, up to `after`, and tells which these are.
std::vector<std::shared_ptr<Ivra::Http::Item::Reward>> Reward(Call& call, Player& player, int32_t before,
                                                              int32_t after);

// Ranks once took more experience. Whoever has risen by that alone finds the gifts of these ranks in his present box.
void MakeUp(Call& call, const Player& player);

}  // namespace Ranks
