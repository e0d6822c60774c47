#include "tests/play/Ear.h"
#include "tests/play/Eye.h"
#include "tests/play/LotteryRoad.h"

// Whatever blinks fails these tests; see Eye.h.

class BattleBlinkTest : public BattleStage {};

TEST_F(BattleBlinkTest, NothingBlinksWhileSkillsAreSetOff) {
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    const Ear ear;
    const Eye eye;
    // Like a player who takes his time: a card that he places at once would seem to be the last one, coming back.
    const auto placeCard = [] {
        Until(IsOwnMove, 20);
        Wait(0.5);
        return PlayToTheEnd(0.1);
    };
    for (int cards = 0; !placeCard(); ++cards) ASSERT_LT(cards, 200);
    EXPECT_TRUE(ear.HasHeard("SE_SKILL_FIXED*"));
}

class BlinkTest : public LotteryRoad {};

TEST_F(BlinkTest, NothingBlinksInADrawOfTenAndTheResultsOfABattle) {
    GoToLotteries();
    Play("wait 1");
    {
        const Eye eye;
        Play(R"(tap lottery0
                wait 0.5
                tap btnGachaMulti
                scene Common.PopupItemUseCommon
                wait 0.5
                tap btnExecute
                scene Gacha.Summon
                wait 2.5)");
        ShakeTree();
        TapUntil("Gacha.DuplicationItemList", {"btnNext", "btnTap", "closeButton", "closeBtn"});
        Play(R"(wait 0.5
                tap btnClose
                scene Gacha.ResultBonusList
                wait 0.5
                tap btnClose
                scene Gacha.ResultMulti
                wait 1)");
    }
    Play("go Home\nscene Home\nwait 1");
    EnterFirstBattle();
    ASSERT_TRUE(PlayToTheEnd(600));
    const Eye eye;
    LeaveResult("Map");
}
