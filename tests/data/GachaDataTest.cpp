#include "data/cards/GachaData.h"

#include <gmock/gmock.h>

#include "api/gacha/Gacha.h"

namespace Ivra::Scenes::Common {
namespace {

using testing::ElementsAre;

// The presentation of a draw reads four effects and every prize, whatever the server left out.
TEST(GachaData, FillsInWhatADrawLeavesOut) {
    GachaData data;
    Http::Gacha::GachaExecResponse answer;
    answer.effect_types = {3, 1};
    answer.prizes = {nullptr, std::make_shared<Http::Gacha::GachaItem>()};
    answer.prizes[1]->type = 2;
    data.UpdatGachaData(answer, false);
    EXPECT_THAT(data.effectTypes, ElementsAre(3, 1, 0, 0));
    EXPECT_EQ(data.GetTotalPrizeType(1), 0);
    EXPECT_EQ(data.GetTotalPrizeType(2), 1);

    data.UpdatGachaData({}, false);
    EXPECT_THAT(data.effectTypes, ElementsAre(0, 0, 0, 0));
    EXPECT_EQ(data.GetTotalPrizeType(2), 0);
}

}  // namespace
}  // namespace Ivra::Scenes::Common
