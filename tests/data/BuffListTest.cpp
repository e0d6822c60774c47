/*
 * A BuffList is filled by hand and asked what its buffs add up to. The tests cover the sum and
 * level per category, the passing of turns, removal by sign, and guards that are used up by hits.
 */
#include "data/cards/BuffList.h"

#include <gtest/gtest.h>

using namespace Ivra::Scenes::Common;
using enum BuffCategory;

namespace {

TEST(BuffListTest, ShowsWhatACategoryAddsUpTo) {
    struct Case {
        BuffCategory category;
        int32_t sum;
        int32_t affect;
        int32_t level;
    };
    // Most categories add the sum to 100, while Regeneration gives it as it is. For Defense a
    // begun ten counts as a full level: 50 is level 5, 51 level 6. None and CategoryNum ignore
    // what was added.
    for (const Case& c :
         {Case{Atk, 35, 135, 2}, Case{Atk, -10, 90, -1}, Case{Atk, 50, 150, 2}, Case{Defense, 50, 150, 5},
          Case{Defense, 51, 151, 6}, Case{Heal, 1, 101, 1}, Case{CriticalRate, 3, 103, 3}, Case{Regeneration, 7, 7, 7},
          Case{SpecGimmick, 2, 150, 2}, Case{ShieldBlock, -1, 66, -1}, Case{HealBlock, 2, 110, 2}, Case{Atk, 0, 100, 0},
          Case{None, 9, 100, 0}, Case{CategoryNum, 9, 100, 0}}) {
        BuffList buffs;
        // The value comes in two parts that are added up: for a sum of 35 it is 32 and 3. The 2
        // between them is the number of turns.
        buffs.AddBuff(c.category, c.sum - 3, 2, 3);
        EXPECT_EQ(buffs.GetBuffAffect(c.category), c.affect) << static_cast<int>(c.category) << " " << c.sum;
        EXPECT_EQ(buffs.GetBuffLevel(c.category), c.level) << static_cast<int>(c.category) << " " << c.sum;
    }
}

TEST(BuffListTest, BuffsRunOut) {
    BuffList buffs;
    buffs.AddBuff(Atk, 10, 1);
    buffs.AddBuff(Field, 20, BuffList::INFINITY_COUNT);
    buffs.AddBuff(Atk, 30, 2);
    // Returns how many buffs ended. The endless one is never counted down, so the third call
    // returns 0.
    EXPECT_EQ(buffs.PassingBuffAffect(), 1);
    EXPECT_EQ(buffs.GetBuffAffect(Atk), 130);
    EXPECT_EQ(buffs.PassingBuffAffect(), 1);
    EXPECT_EQ(buffs.PassingBuffAffect(), 0);
    ASSERT_EQ(buffs.buffCount(), 1);
    EXPECT_EQ(buffs.status()[0].turn, BuffList::INFINITY_COUNT);
}

TEST(BuffListTest, TheNewestBuffGoesFirst) {
    BuffList buffs;
    for (const int32_t value : {1, -2, 4, 8}) buffs.AddBuff(Atk, value, 3);
    // The sum is 11 at first. Removing the newest positive buff, 8, leaves 3; clearing the
    // positive ones leaves only the -2.
    EXPECT_TRUE(buffs.RemoveBuff(Atk, BuffType::Buff, false));
    EXPECT_EQ(buffs.GetBuffAffect(Atk), 103);
    EXPECT_FALSE(buffs.ClearBuff(Defense, BuffType::Buff));
    EXPECT_TRUE(buffs.ClearBuff(Atk, BuffType::Buff));
    EXPECT_EQ(buffs.GetBuffAffect(Atk), 98);
}

// Each hit uses up guards until one of them is spent; from then on it protects no more.
TEST(BuffListTest, SpentGuardsProtectNoMore) {
    BuffList buffs;
    const auto guard = [&](int32_t value, int32_t count) { buffs.AddBuff(Defense, value, 3, 0, 0, count); };
    guard(20, 2);
    guard(30, 1);
    guard(5, 0);  // guards any number of hits
    // The 20 goes from two hits to one, and the 30 is spent and removed, which leaves 20 and 5.
    buffs.DecrementDefenseBuffCount();
    ASSERT_EQ(buffs.buffCount(), 2);
    EXPECT_EQ(buffs.status()[0].count, 1);
    EXPECT_EQ(buffs.GetBuffAffect(Defense), 125);

    guard(40, 3);
    // The 20 is spent at once, so the walk stops and the new guard keeps its three hits.
    buffs.DecrementDefenseBuffCount();
    EXPECT_EQ(buffs.GetBuffAffect(Defense), 145);
    EXPECT_EQ(buffs.status()[1].count, 3);
}

}  // namespace
