/*
 * Checks the rates that scale a blow, each against a table of inputs and expected values. Expected
 * rates are parsed from decimal text and compared for equality, without a tolerance. The element
 * test covers all 49 pairs of attacker and defender, and the last test passes null for the missing
 * parts.
 */
#include "battle/damage/Calculation.h"

#include <gtest/gtest.h>

#include "battle/damage/AttackParam.h"
#include "battle/damage/Element.h"
#include "data/cards/SkillData.h"

namespace Ivra::Scenes::Battle {
namespace {

using Rate = Calculation::Rate;

TEST(CalculationTest, CombosAddATenthForEachFurtherWord) {
    // The rate is 1 + (words - 1) / 10, so 21 words give 3. A count of 0 stays at 1 instead of
    // falling to 0.9.
    const std::pair<int32_t, const char*> cases[] = {{0, "1"}, {1, "1"}, {2, "1.1"}, {10, "1.9"}, {21, "3"}};
    for (const auto& [words, rate] : cases) EXPECT_EQ(Calculation::GetComboRatio(words), Rate::Parse(rate)) << words;
}

TEST(CalculationTest, ElementsDoubleOrHalve) {
    // Only the sign counts: 5 gives the same 2 as 1, and -3 the same 0.5 as -1.
    const std::pair<int32_t, const char*> cases[] = {{5, "2"}, {1, "2"}, {0, "1"}, {-1, "0.5"}, {-3, "0.5"}};
    for (const auto& [compare, rate] : cases)
        EXPECT_EQ(Calculation::GetElementRate(compare), Rate::Parse(rate)) << compare;
}

TEST(CalculationTest, SkillsThatGatherGrowAgainstFewEnemies) {
    const std::pair<int32_t, const char*> cases[] = {{1, "0.8"}, {2, "0.4"}, {3, "0"}, {4, "0"}};
    for (const auto& [enemies, rate] : cases) {
        // The 0.8 is whole against one enemy, halved against two and gone from three on, without
        // turning negative at four.
        EXPECT_EQ(Calculation::GetFixConvergentRate(Rate::Scaled(8, 1), enemies), Rate::Parse(rate)) << enemies;
    }
}

// Rows are attackers, columns defenders: fire, water, wood, light, dark, mei, heaven. A 2 is an advantage that only the
// party has.
TEST(ElementTest, EachBeatsItsOwn) {
    constexpr int relations[7][7] = {{0, -1, 1, 0, 0, 1, -1}, {1, 0, -1, 0, 0, 1, -1}, {-1, 1, 0, 0, 0, 1, -1},
                                     {0, 0, 0, 0, 2, -1, 1},  {0, 0, 0, 2, 0, -1, 1},  {-1, -1, -1, 1, 1, 0, 2},
                                     {1, 1, 1, -1, -1, 2, 0}};
    for (int32_t attacker = 1; attacker <= 7; ++attacker) {
        for (int32_t defender = 1; defender <= 7; ++defender) {
            const int relation = relations[attacker - 1][defender - 1];
            const Element element(attacker);
            // For light (4) against dark (5) the table holds 2, so 1 is expected with false and 0
            // with true.
            EXPECT_EQ(element.CompareElement(defender, false), relation == 2 ? 1 : relation)
                << attacker << " against " << defender;
            EXPECT_EQ(element.CompareElement(defender, true), relation == 2 ? 0 : relation)
                << attacker << " against " << defender;
        }
        // Elements run from 1 to 7, so 0 and 8 are the nearest values outside and must compare as
        // neutral.
        EXPECT_EQ(Element(attacker).CompareElement(0, false), 0);
        EXPECT_EQ(Element(attacker).CompareElement(8, false), 0);
    }
}

// A blow without a card or a word still has numbers to go on.
TEST(CalculationTest, MissingPartsAreNeutral) {
    EXPECT_EQ(Calculation::GetBaseValue(nullptr), 100);
    EXPECT_EQ(Calculation::GetWordLength(nullptr), 3);
    EXPECT_EQ(Calculation::GetSkillRate(nullptr, nullptr, nullptr, 1), Rate(1));
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
