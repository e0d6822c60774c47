#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/quest/Quest.h"
#include "server/Call.h"

// What lies open to a player on the map, and what it costs him. All of it follows from the quests that he has cleared.
namespace Quests {

using Ivra::Http::Quest::QuestBase;
using Areas = std::vector<std::shared_ptr<Ivra::Http::Quest::Area>>;

bool HasCleared(const Player& player, int32_t questId);
bool HasCleared(const Player& player, const Ivra::Http::Quest::StageBase& stage);
// One way to a stage is enough.
bool IsOpen(const World& world, const Player& player, const Ivra::Http::Quest::StageBase& stage);
// The quest's stage lies open.
bool IsReached(const World& world, const Player& player, const QuestBase& quest);

// What a battle costs this player, in the quest's item or in stamina.
int32_t PriceOf(const Player& player, const QuestBase& quest);
std::shared_ptr<Ivra::Http::Quest::QuestInfo> Describe(const Player& player, const QuestBase& quest);

Areas AreasOf(const World& world, const Player& player);
// Notes that the player has cleared a quest for the first time, and answers the areas that have grown by it.
Areas Clear(const World& world, Player& player, int32_t questId);

// Which of a quest's tasks he has fulfilled, 1 or 0 for each.
const std::vector<int32_t>* FindStars(const Player& player, int32_t questId);
std::vector<int32_t>& StarsOf(Player& player, int32_t questId);

}  // namespace Quests
