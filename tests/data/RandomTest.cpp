#include "data/util/Random.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

using Ivra::Util::Random;

namespace {

// The members of a shared battle, and a battle that is taken up again, must draw the same numbers on every machine.
TEST(RandomTest, DrawsTheSameNumbersEverywhere) {
    Random::InitState(20261223, true);
    std::vector<int32_t> drawn;
    for (int i = 0; i < 6; ++i) drawn.push_back(Random::Range(0, 1000));
    EXPECT_EQ(drawn, (std::vector<int32_t>{24, 40, 233, 606, 346, 425}));
    EXPECT_EQ(Random::random_cnt(), 106);
}

TEST(RandomTest, GoesOnWhereItWasSaved) {
    Random::InitState(7, true);
    for (int i = 0; i < 30; ++i) Random::Range(1.0f, 2.0f);
    for (int i = 0; i < 99; ++i) Random::GetChangeNum(46);
    const int32_t count = Random::random_cnt();
    const int32_t place = Random::ChangeCnt();
    const std::vector<int32_t> list(Random::ChangeList().begin(), Random::ChangeList().end());
    const int32_t next = Random::Range(0, 1 << 30);
    const int32_t last = Random::GetChangeNum(100);
    const int32_t first = Random::GetChangeNum(100);

    // Another process: its list is empty.
    Random::InitState(1, false);
    Random::SetChangeList({});
    EXPECT_EQ(Random::GetChangeNum(100), 0);

    Random::InitState(7, count, place);
    Random::SetChangeList(list);
    EXPECT_EQ(Random::Range(0, 1 << 30), next);
    EXPECT_EQ(Random::GetChangeNum(100), last);
    EXPECT_EQ(Random::ChangeCnt(), 0);
    EXPECT_EQ(Random::GetChangeNum(100), first);

    // Any place is there at once, and what another device sends can't lead out of the list.
    Random::InitState(7, std::numeric_limits<int32_t>::max() - 1, 250);
    Random::Range(0, 2);
    EXPECT_EQ(Random::ChangeCnt(), 50);
    Random::InitState(7, 0, -3);
    EXPECT_EQ(Random::GetChangeNum(100), first);
}

TEST(RandomTest, StaysInItsRange) {
    constexpr int32_t lowest = std::numeric_limits<int32_t>::min();
    constexpr int32_t highest = std::numeric_limits<int32_t>::max();
    Random::InitState(3, false);
    bool hasEnds[2] = {};
    for (int i = 0; i < 1000; ++i) {
        const int32_t die = Random::RangeInclusive(1, 6);
        ASSERT_TRUE(die >= 1 && die <= 6);
        hasEnds[0] |= die == 1;
        hasEnds[1] |= die == 6;
        ASSERT_LT(Random::Range(-5, 5), 5);
        const float part = Random::Range(0.5f, 1.5f);
        ASSERT_TRUE(part >= 0.5f && part <= 1.5f);
    }
    EXPECT_TRUE(hasEnds[0] && hasEnds[1]);
    EXPECT_EQ(Random::RangeInclusive(highest, highest), highest);
    EXPECT_EQ(Random::RangeInclusive(4, 4), 4);
    EXPECT_EQ(Random::Range(4, 4), 4);
    Random::RangeInclusive(lowest, highest);
    EXPECT_EQ(Random::random_cnt(), 3004);
}

TEST(RandomTest, WeightsAlwaysTakeOneDraw) {
    const std::vector<int32_t> weights = {0, 5, 5};
    EXPECT_EQ(Random::GetWeightedIndex(weights, 4), 1);
    EXPECT_EQ(Random::GetWeightedIndex(weights, 5), 2);
    EXPECT_EQ(Random::GetWeightedIndex(weights, 10), 0);

    Random::InitState(3, false);
    for (int i = 0; i < 100; ++i) ASSERT_NE(Random::Weighted(weights), 0);
    EXPECT_EQ(Random::Weighted({}), 0);
    EXPECT_EQ(Random::Weighted(std::vector<int32_t>{0, 0}), 0);
    EXPECT_EQ(Random::random_cnt(), 102);
}

}  // namespace
