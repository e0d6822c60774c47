#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "tests/play/BattleStage.h"

class BattleTest : public BattleStage {};

TEST_F(BattleTest, TheFirstQuestIsWon) {
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    TakePicture("input");
    EXPECT_TRUE(PlayToTheEnd(600));
    TakePicture("end");
    const auto& result = Ivra::Util::Context::data().resultBattleData;
    ASSERT_TRUE(result);
    EXPECT_EQ(result->result, 1);
}

// Its enemies can't be beaten; the music has half a minute.
TEST_F(BattleTest, ALiveBattleEndsWithItsMusic) {
    Enter(200000901);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    TakePicture("live_input");
    int looks = 0;
    while (!PlayToTheEnd(3) && looks < 40) TakePicture("live_" + std::to_string(looks++));
    EXPECT_LT(looks, 40);
    const auto& result = Ivra::Util::Context::data().resultBattleData;
    ASSERT_TRUE(result);
    EXPECT_EQ(result->result, 1);
}
