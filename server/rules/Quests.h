#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/master/Card.h"
#include "api/quest/Quest.h"
#include "server/Call.h"

// What lies open to a player on the map, and what it costs him. All of it follows from the quests that he has cleared.
namespace Quests {

using Ivra::Http::Quest::QuestBase;
// Why a quest can't be entered, where the client has no words of its own: it shows those of the refusal.
constexpr int32_t kIsLocked = 13021, kWrongMode = 13022, kUsedUp = 13023, kNoAmulet = 13024;

using Areas = std::vector<std::shared_ptr<Ivra::Http::Quest::Area>>;

bool HasCleared(const Player& player, int32_t questId);
bool HasCleared(const Player& player, const Ivra::Http::Quest::StageBase& stage);
// One way to a stage is enough.
bool IsOpen(const World& world, const Player& player, const Ivra::Http::Quest::StageBase& stage);
// The quest's stage lies open, and he has the rank that its adventure asks for.
bool IsReached(const World& world, const Player& player, const QuestBase& quest);
// What still locks the quest itself; nullptr when nothing does.
std::shared_ptr<Ivra::Http::Quest::ConditionInfo> LockOf(const World& world, const Player& player,
                                                         const QuestBase& quest);
// The quests that wait for nothing but this one.
std::vector<int32_t> UnlockedBy(const World& world, int32_t questId);
// His cards that have all the luck that cards can have.
int32_t CountLuckyCards(const World& world, const Player& player);

// What a battle costs this player, alone or with others, in the quest's item or in stamina.
int32_t PriceOf(const World& world, const Player& player, const QuestBase& quest, bool isMulti);
std::shared_ptr<Ivra::Http::Quest::QuestInfo> Describe(PlayerCall& call, const QuestBase& quest);
// Whether a victory, a fallen enemy or a fulfilled task can bring some form of the character.
bool CanBring(const World& world, const QuestBase& quest, const Ivra::Http::Card::CardBase& character);

Areas AreasOf(const World& world, const Player& player);
// Notes that the player has cleared a quest for the first time, and answers the areas that have grown by it.
Areas Clear(const World& world, Player& player, int32_t questId);

// Which of a quest's tasks he has fulfilled, 1 or 0 for each.
const std::vector<int32_t>* FindStars(const Player& player, int32_t questId);
std::vector<int32_t>& StarsOf(Player& player, int32_t questId);

}  // namespace Quests
