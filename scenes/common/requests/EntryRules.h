#pragma once

#include <cstdint>
#include <functional>

namespace Ivra::Scenes::Common {

class QuestData;

// Why a party may not go as it is.
enum class EntryError : int32_t { None, LessDeckCard, LowLevelCard, Amulet, LuckMax, LowLeaderAbility };

// Whether the player may set out for a quest. Lists, the sortie and rooms ask here first; a refusal of the server,
// which decides, is told in the same words.
namespace EntryRules {

// The quest asks for more cards at full luck than the player has.
bool HasTooLittleLuck(const QuestData& quest);
// What is wrong with the selected party: too few cards, no amulet or too little luck.
EntryError Find(const QuestData* quest);
// Tells one of these. `closed` comes once the player has read it; where nobody waits for that, the dialog has a ✕.
void Tell(EntryError error, const QuestData* quest, std::function<void()> closed = {});

}  // namespace EntryRules
}  // namespace Ivra::Scenes::Common
