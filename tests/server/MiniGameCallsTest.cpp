#include "server/rules/Goods.h"
#include "tests/server/CallTest.h"

namespace {

constexpr int32_t kBalloon = 207001, kBell = 201001;

class MiniGameCallsTest : public CallTest {
protected:
    MiniGameCallsTest() { player.items = {{.item_id = kBalloon, .num = 3}}; }

    std::string NextPlay() { return AnswerOf("MiniGameEntrance.do")["minigame"]["game_id"].dump(); }
    void ExpectReport(const std::string& play, int result, int num, int balloons, int bells) {
        const Json answer = AnswerOf("MiniGameResult.do", "game_id=" + play + "&result=" + std::to_string(result));
        EXPECT_EQ(answer["num"], num);
        EXPECT_EQ(answer["item"]["num"], balloons);
        EXPECT_EQ(Goods::CountOf(player, kBalloon), balloons);
        EXPECT_EQ(Goods::CountOf(player, kBell), bells);
    }
};

TEST_F(MiniGameCallsTest, EachPlayIsPaidOnceHoweverOftenItIsReported) {
    const std::string first = NextPlay();
    EXPECT_EQ(NextPlay(), first);  // looking in isn't playing
    ExpectReport(first, 40, 40, 2, 40);
    ExpectReport(first, 40, 40, 2, 40);  // the answer got lost
    ExpectReport(first, 90, 40, 2, 40);  // and no second try is bought with it

    const std::string second = NextPlay();
    ExpectReport(second, 40, 40, 1, 80);  // another play that went just as well
    ExpectReport(first, 40, 0, 1, 80);

    EXPECT_NE(Ask("MiniGameResult.do", "game_id=" + second + "00&result=1"), 0);
    EXPECT_NE(Ask("MiniGameResult.do", "game_id=" + NextPlay() + "&result=1000"), 0);
    EXPECT_EQ(Goods::CountOf(player, kBalloon), 1);
}

}  // namespace
