#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle {

// The quest that DealBattle makes.
constexpr int32_t kAnyQuest = 990000101;

// Deals out a battle in which anything may turn up: the player gets a deck of made-up cards with skills and abilities
// of all the kinds that the game knows, the quest three waves of enemies with all that enemies can do. The seed
// decides.
void DealBattle(uint32_t seed);

}  // namespace Ivra::Scenes::Battle
