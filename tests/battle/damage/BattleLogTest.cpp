#include "battle/damage/BattleLog.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <iostream>

#include "engine/base/Log.h"
#include "tests/battle/damage/Duel.h"

namespace Ivra::Scenes::Battle {
namespace {

using testing::Contains;
using testing::HasSubstr;

class BattleLogTest : public testing::Test {
protected:
    BattleLogTest() {
        BattleLog::SwitchOn(true);
        Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
            if (level == Engine::Log::Level::Info) lines.emplace_back(text);
        });
    }
    ~BattleLogTest() override {
        BattleLog::SwitchOn(false);
        Engine::Log::SetListener({});
    }

    std::vector<std::string> lines;
};

TEST_F(BattleLogTest, TellsHowANumberCameAbout) {
    Duel duel;
    duel.cardRow->name = "きつね";
    duel.ap = duel.MakeAttacker(0);
    duel.skill.word3_val = 150;
    duel.skill.element = 2;
    duel.enemy().SetElement(1);
    duel.enemyRow->fix_def = 50;
    duel.player().CalcFixedDamage(duel.ap.get(), duel.ap.get(), duel.enemy(), &duel.skill, true, {});
    EXPECT_EQ(lines.back(),
              "    850 on " + duel.enemy().Name() +
                  " by きつね: 200 attack x 1.5 skill x 2 element x 1.5 critical - 50 fixed defence (critical)");
}

// BATTLE_LOG=1 shows it.
TEST_F(BattleLogTest, TellsAWholeBattle) {
    BattleTable table;
    ASSERT_EQ(table.Play(100000101, 1).end, BattleTable::Outcome::End::Won);
    EXPECT_THAT(lines, Contains(HasSubstr("Wave 1, turn 1: party ")));
    EXPECT_THAT(lines, Contains(HasSubstr("  Words: ")));
    EXPECT_THAT(lines, Contains(HasSubstr(" falls")));
    if (std::getenv("BATTLE_LOG")) {
        for (const std::string& line : lines) std::cout << line << "\n";
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
