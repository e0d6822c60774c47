#include <gtest/gtest.h>

#include "scenes/minigame/tapping/Model.h"

namespace {

using namespace Ivra::Scenes::MiniGame::Tapping;
using Ivra::Http::Home::MinigameRank;

Argument GameWithRanks() {
    auto game = std::make_shared<Ivra::Http::Home::MinigameInfo>();
    game->max_count = 1000;
    game->tweet_msg = "{renda}かい {rank}";
    for (const auto& [count, title] : {std::pair{100, "つばめ"}, {50, "かえる"}}) {
        game->rank_list.push_back(std::make_shared<MinigameRank>(MinigameRank{.count = count, .message = title}));
    }
    return {game, 18};
}

TEST(TapGameTest, ARankReachesUpToItsCountAndTheHighestOneBeyond) {
    const struct {
        int32_t taps;
        const char* text;
    } cases[] = {{0, "0かい ★"}, {50, "50かい ★"}, {51, "51かい ★★"}, {100, "100かい ★★"}, {101, "101かい ★★"}};
    for (const auto& [taps, text] : cases) {
        Model play(kHundred);
        play.Initialize(GameWithRanks());
        play.Counter.SetValue(taps);
        play.CalcResult();
        EXPECT_EQ(play.GetTweetMsg(false), text);
    }
}

// Honest players miss now and then. Whoever hammers on everything loses what he has.
TEST(TapGameTest, TwentyWrongTapsInARowAreTooMany) {
    Model play(kHundred);
    play.Initialize(GameWithRanks());
    const auto miss = [&play](int32_t times) {
        for (int32_t i = 0; i < times; ++i) play.TapWrongButton();
    };
    miss(30);  // before the clock runs
    play.IsStart = true;
    play.Countup();
    miss(19);
    play.DrawNewCounter();
    miss(19);
    EXPECT_FALSE(play.IsCheatingSuspicion);
    miss(1);
    EXPECT_TRUE(play.IsCheatingSuspicion);
    play.Penalty();
    play.Penalty();
    EXPECT_EQ(play.Counter.Value(), 0);
}

}  // namespace
