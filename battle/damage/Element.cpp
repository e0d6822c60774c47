/*
 * Looks up in one table how an element that strikes fares against the element struck, and gives
 * elements their lower-case names.
 */
#include "battle/damage/Element.h"

#include <array>

namespace Ivra::Scenes::Battle {

int32_t Element::CompareElement(Attribute attribute, bool isEnemy) const {
    const int32_t attacker = Value(), defender = static_cast<int32_t>(attribute);
    // Both values are checked before they index the table; None, or a number outside 1 to 7,
    // counts as neutral.
    if (!CheckElementEnable(attacker) || !CheckElementEnable(defender)) return 0;
    constexpr int32_t kMutual = 2;  // an advantage for the party alone
    // Rows strike and columns are struck, both shifted by one because None has no row. Fire (1) on
    // Wood (3) reads relations[0][2], which is 1.
    static constexpr int32_t relations[7][7] = {
        // Fire Water Wood Light Dark Mei Heaven
        {0, -1, 1, 0, 0, 1, -1},         // Fire
        {1, 0, -1, 0, 0, 1, -1},         // Water
        {-1, 1, 0, 0, 0, 1, -1},         // Wood
        {0, 0, 0, 0, kMutual, -1, 1},    // Light
        {0, 0, 0, kMutual, 0, -1, 1},    // Dark
        {-1, -1, -1, 1, 1, 0, kMutual},  // Mei
        {1, 1, 1, -1, -1, kMutual, 0},   // Heaven
    };
    const int32_t relation = relations[attacker - 1][defender - 1];
    if (relation == kMutual) return isEnemy ? 0 : 1;
    return relation;
}

std::string Element::GetElementName(int32_t attr) {
    static constexpr std::array<const char*, 8> names = {"", "fire", "water", "wood", "light", "dark", "mei", "heaven"};
    return CheckElementEnable(attr) ? names[attr] : "";
}

}  // namespace Ivra::Scenes::Battle
