#include "assets/sound/BgmPlayer.h"
#include "battle/damage/Surroundings.h"
#include "battle/party/PlayerManager.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "tests/play/BattleStage.h"
#include "tests/play/Ear.h"

class BattleTest : public BattleStage {};

TEST_F(BattleTest, TheFirstQuestIsWon) {
    const Ear ear;
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    TakePicture("input");
    EXPECT_TRUE(PlayToTheEnd(600));
    TakePicture("end");
    const auto& result = Ivra::Util::Context::data().resultBattleData;
    ASSERT_TRUE(result);
    EXPECT_EQ(result->result, 1);

    ear.ExpectPleasure("battle");
    for (const char* cue : {"SE_ENEMY_APPEARANCE", "SE_BOSS_APPEARANCE", "SE_SKIL_UNIQUE*", "SE_SKILL_CUTIN*", "cv_*",
                            "SE_SKILL_HP_RECOVER*", "SE_ENEMY_DEFEATED*", "SE_BATTLE_VICTORY", "bgm_battle_result"}) {
        EXPECT_TRUE(ear.HasHeard(cue)) << cue;
    }
}

TEST_F(BattleTest, ADefeatHasItsTuneAndTheMusicReturns) {
    const Ear ear;
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    Ivra::Scenes::Battle::Party().TakeDamage(1'000'000, true);
    EXPECT_FALSE(PlayToTheEnd(15));
    EXPECT_TRUE(ear.HasHeard("SE_BATTLE_FAILURE"));
    EXPECT_EQ(Ivra::BgmPlayer::GetVolume(), 1);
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
