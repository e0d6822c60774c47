#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "server/Call.h"

// How players come through the main tutorial. Battles and other calls move it on, too.
namespace Tutorials {

// Its battles, and the step at which a player is once he has entered each.
constexpr std::pair<int32_t, int32_t> kBattles[] = {{100001101, 3}, {100001201, 6}, {100001301, 10}};

std::shared_ptr<Ivra::Http::User::Tutorial> Describe(const Player& player);
// Leads from this step to the next, if the player is there.
void Pass(Player& player, int32_t step);
void EnterBattle(Player& player, int32_t questId);
void WinBattle(Player& player, int32_t questId);

// What waits at home introduces itself one after the other: nothing before he has been welcomed there, and each thing
// after so many quests that he has won by himself.
bool IsWelcomed(const Player& player);
bool IsReadyAfter(int32_t quests, const Player& player);

}  // namespace Tutorials
