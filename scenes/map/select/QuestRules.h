#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Ivra::Http::Quest {
struct ConditionInfo;
}
namespace Ivra::Scenes::Common {
class QuestData;
}

// What all lists of quests say of a quest in the same way.
namespace Ivra::Scenes::Map::QuestRules {

// The player's rank that opens the tower. Its entrance on the home screen has the same in its template.
constexpr int32_t kTowerRank = 20;

// Locked until the player has cleared another quest, or has certain cards.
bool IsLocked(const Common::QuestData& quest);
std::string ConditionText(const Http::Quest::ConditionInfo& needed);
// For each of the quest's tasks whether the player has its star; nothing for a quest without tasks.
std::vector<bool> StarsOf(const Common::QuestData& quest);
// The badge of a discount that is on; nullptr for none.
const char* BadgePath(const Common::QuestData& quest);

// After a tap on a quest that asks for more cards at full luck than the player has.
void SayTooLittleLuck(const Common::QuestData& quest);

// For whoever leads from another screen to a quest of the story: the hub goes on to the map, and opens the sortie
// there. False when the quest isn't known.
bool ReserveSortie(int32_t questId);

}  // namespace Ivra::Scenes::Map::QuestRules
