#include "data/cards/HitPoint.h"

#include <gtest/gtest.h>

using Ivra::Scenes::Battle::HitPoint;

namespace {

constexpr int64_t kMuch = 5'000'000'000;

TEST(HitPointTest, ChangesStayBetweenNothingAndTheCeiling) {
    using Change = void (*)(HitPoint&);
    struct Case {
        const char* what;
        HitPoint before;
        Change change;
        int64_t hp, taken;
    };
    for (const Case& c : {
             Case{"no damage", {50, 100}, [](HitPoint& h) { h.TakeDamage(-5); }, 50, 0},
             Case{"more than is left", {100, 100}, [](HitPoint& h) { h.TakeDamage(250); }, 0, 0},
             Case{"beyond 32 bits", HitPoint(kMuch), [](HitPoint& h) { h.TakeDamage(1); }, kMuch - 1, 0},
             Case{"no heal", {50, 100}, [](HitPoint& h) { h.HealDamage(-5); }, 50, 0},
             Case{"up to the ceiling", {650, 1000, 300}, [](HitPoint& h) { h.HealDamage(100); }, 700, 300},
             Case{"a heal never lowers", {1200, 1000}, [](HitPoint& h) { h.HealDamage(1); }, 1200, 0},
             Case{"debilitation lowers", {900, 1000}, [](HitPoint& h) { h.TakeDebilitation(300); }, 700, 300},
             Case{"a new share replaces the old",
                  {700, 1000, 300},
                  [](HitPoint& h) { h.TakeDebilitation(100); },
                  700,
                  100},
         }) {
        HitPoint hp = c.before;
        c.change(hp);
        EXPECT_EQ(hp.Hp(), c.hp) << c.what;
        EXPECT_EQ(hp.DebilitationVal, c.taken) << c.what;
        EXPECT_EQ(hp.IsMax(), hp.Hp() >= hp.MaxHp() - c.taken) << c.what;
    }
}

}  // namespace
