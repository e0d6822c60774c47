#include "server/rules/Clock.h"
#include "server/rules/Missions.h"
#include "tests/server/CallTest.h"

namespace {

// What tells a player at home where something waits for him.
class MarksTest : public CallTest {
protected:
    MarksTest() { player.tutorial_step = -1; }

    // Over the lottery, the shop and the missions.
    std::string Captions() {
        const Json home = AnswerOf("Home.do");
        std::string captions;
        for (const Json& notice :
             {home["usr"]["gacha_notice"], home["usr"]["shop_notice"], home["notice_homework_box"]})
            captions += notice.value("caption", "") + '/';
        return captions;
    }
};

TEST_F(MarksTest, GoOutOnceThePlayerHasLookedAndComeBackInTime) {
    EXPECT_EQ(Captions(), "無料/新しい品/NEW/");
    EXPECT_EQ(Ask("GachaExec.do", "id=1001001"), 0);
    EXPECT_EQ(Ask("Shop.do", ""), 0);
    EXPECT_EQ(Ask("HomeworkList.do", ""), 0);
    EXPECT_EQ(Captions(), "///");
    Clock::Pass(Clock::EndOfPeriod(28) - Clock::Now());
    EXPECT_EQ(Captions(), "無料/新しい品/NEW/");
    Clock::Pass(Clock::kDay);
    EXPECT_EQ(Ask("Shop.do", ""), 0);
    Clock::Pass(Clock::kDay);
    EXPECT_EQ(Captions(), "無料//NEW/");
}

TEST_F(MarksTest, NobodyIsCalledToAnEmptyListOfMissions) {
    while (!Missions::Of(call, player).empty()) {
        for (auto& mission : records.Get<MissionBook>(player.user_id).missions) mission.is_received = true;
    }
    EXPECT_EQ(Captions(), "無料/新しい品//");
}

// Each entrance has a hash of what lies behind it.
TEST_F(MarksTest, EntrancesAreNewAsLongAsTheirQuestsAre) {
    WaitUntilHour(6);
    const Json morning = AnswerOf("Home.do"), again = AnswerOf("Home.do");
    WaitUntilHour(13);
    const Json noon = AnswerOf("Home.do");
    for (const char* hash : {"event_badge_hash", "trial_badge_hash", "amulet_badge_hash"}) {
        EXPECT_NE(morning[hash], 0) << hash;
        EXPECT_EQ(morning[hash], again[hash]) << hash;
    }
    EXPECT_NE(morning["trial_badge_hash"], noon["trial_badge_hash"]);
    EXPECT_EQ(morning["amulet_badge_hash"], noon["amulet_badge_hash"]);
}

}  // namespace
