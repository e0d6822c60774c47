// Whole battles, as they are played.

#include <gmock/gmock.h>

#include <chrono>
#include <cstdlib>
#include <iostream>
#include <random>

#include "battle/damage/Surroundings.h"
#include "battle/hand/Word.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "tests/battle/flow/BattleTable.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {
namespace {

using End = BattleTable::Outcome::End;

constexpr int32_t kFirstQuest = 100000101;

class BattleTest : public testing::Test {
protected:
    BattleTable table;
};

TEST_F(BattleTest, IsWonByPlacingCardAfterCard) {
    const auto start = std::chrono::steady_clock::now();
    const auto first = table.Play(kFirstQuest, 1);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    EXPECT_EQ(first.end, End::Won) << first.log;
    EXPECT_GE(Util::Context::data().selectedBattleData->waveDatas().size(), 2u);
    EXPECT_GT(first.seconds / taken.count(), 20);  // 200 and more without a debugger, a sanitizer or busy neighbours
    RecordProperty("times_real_time", static_cast<int>(first.seconds / taken.count()));

    EXPECT_EQ(table.Play(kFirstQuest, 1).log, first.log);
    EXPECT_NE(table.Play(kFirstQuest, 2).log, first.log);
}

// The dice, the hand, the next cards and whatever lies on the row are as they were: the next turn ends as if nothing had
// happened.
TEST_F(BattleTest, GoesOnAfterTheApplicationWasKilled) {
    const auto whole = table.Play(kFirstQuest, 5);
    for (int32_t turn = 1; turn < whole.turns; ++turn) {
        table.Begin(kFirstQuest, 5);
        const auto before = table.PlayOn(5, false, turn);
        table.Kill();
        table.Resume();
        const auto after = table.PlayOn(5, false, turn + 2);
        EXPECT_THAT(whole.log, testing::StartsWith(before.log + after.log)) << "killed after turn " << turn;
        EXPECT_EQ(table.PlayOn(5).end, End::Won);
    }
}

// BATTLE_MINUTES=60 plays for an hour.
TEST_F(BattleTest, ComesToAnEndHoweverItIsPlayed) {
    const char* minutes = std::getenv("BATTLE_MINUTES");
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(minutes ? std::atof(minutes) * 60 : 3);
    std::vector<int32_t> quests;
    for (const auto& quest : Util::Context::data().GetQuestDataListByEventId(0)) quests.push_back(quest->master->quest_id);
    std::random_device device;
    int32_t battles = 0;
    do {
        const uint32_t seed = device();
        const int32_t quest = quests[seed % quests.size()];
        const auto outcome = table.Play(quest, seed, true);
        ASSERT_NE(outcome.end, End::Open) << "quest " << quest << ", seed " << seed << ", " << outcome.state << outcome.log;
        ++battles;
    } while (std::chrono::steady_clock::now() < end);
    std::cout << battles << " battles\n";
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
