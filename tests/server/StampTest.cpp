#include "framework/net/http/ResCode.h"
#include "tests/server/CallTest.h"

namespace {

// Three decks of twelve places, whose first place has this stamp.
std::string DecksWith(int32_t stamp, int32_t places = 12) {
    std::string fields = "stamp_type=1";
    for (int32_t deck = 1; deck <= 3; ++deck) {
        for (int32_t place = 0; place < places; ++place)
            fields += "&deck" + std::to_string(deck) + "_stamp_ids=" + std::to_string(place == 0 ? stamp : 0);
    }
    return fields;
}

// Players choose among the stamps that they have.
using StampTest = CallTest;

TEST_F(StampTest, DecksHoldOwnStamps) {
    constexpr int32_t kFirst = 1000001, kOnSale = 1000016;
    ASSERT_EQ(Ask("GetStampList.do", ""), 0);
    EXPECT_EQ(Ask("UpdateStampDeck.do", DecksWith(kFirst)), 0);
    EXPECT_EQ(Ask("UpdateStampDeck.do", DecksWith(kOnSale)), ResCode::DATA_NOT_USERS);
    EXPECT_THROW(Ask("UpdateStampDeck.do", DecksWith(kFirst, 11)), std::invalid_argument);
    player.stamps.push_back(kOnSale);
    EXPECT_EQ(Ask("UpdateStampDeck.do", DecksWith(kOnSale)), 0);
}

}  // namespace
