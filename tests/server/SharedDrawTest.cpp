#include "server/calls/lottery/SharedDraw.h"
#include "server/rules/Goods.h"
#include "tests/server/CallTest.h"

namespace {

constexpr int32_t kPrice = 15;

// What the server says to clients that draw together. Who sits in a room, only the relay knows; nobody does here.
class SharedDrawCallsTest : public CallTest {
protected:
    SharedDrawCallsTest() { player.items = {{Goods::kCurrency, 2 * kPrice}}; }

    int32_t Ask(const std::string& path, const std::string& fields = "") {
        return CallTest::Ask(path, "gacha_session_id=" + std::to_string(Draw().session) + "&" + fields);
    }
    SharedDraw& Draw() { return records.Get<SharedDraw>(player.user_id); }
    int64_t Left() const { return Goods::CountOf(player, Goods::kCurrency); }
};

TEST_F(SharedDrawCallsTest, EveryPaidDrawBringsOneCharacter) {
    EXPECT_NE(Ask("ConfirmMultiGacha.do"), 0);  // nothing has begun
    ASSERT_EQ(Ask("StartMultiGachaSession.do", "gacha_id=2700001&room_id=0"), 0);
    EXPECT_NE(Ask("ExecMultiGacha.do", "lineup_id=2"), 0);  // it isn't paid
    EXPECT_EQ(SharedDraw::ToResume(call, player.user_id), nullptr);

    for (int i = 0; i < 2; ++i) EXPECT_EQ(Ask("ConfirmMultiGacha.do"), 0);
    EXPECT_EQ(Left(), kPrice);
    EXPECT_NE(Ask("StartMultiGachaSession.do", "gacha_id=2700001&room_id=0"), 0);  // it would be lost
    EXPECT_NE(Ask("ExecMultiGacha.do", "lineup_id=9"), 0);
    EXPECT_NE(Ask("ChooseMultiGachaCandidate.do", "card_base_id=2010003"), 0);  // nobody has been offered

    ASSERT_EQ(Ask("ExecMultiGacha.do", "lineup_id=2"), 0);
    const std::vector<int32_t> offer = Draw().offer;
    ASSERT_EQ(offer.size(), 3u);
    EXPECT_EQ(Ask("ExecMultiGacha.do", "lineup_id=3"), 0);
    EXPECT_EQ(SharedDraw::ToResume(call, player.user_id)->candidate_card_base_ids, offer);

    EXPECT_NE(Ask("ChooseMultiGachaCandidate.do", "card_base_id=2011533"), 0);
    const std::string choice = "card_base_id=" + std::to_string(offer[1]);
    EXPECT_EQ(Ask("ChooseMultiGachaCandidate.do", choice), 0);
    EXPECT_NE(Ask("ChooseMultiGachaCandidate.do", choice), 0);
    EXPECT_EQ(player.cards.size(), 1u);
    EXPECT_EQ(Left(), kPrice);
}

TEST_F(SharedDrawCallsTest, NobodyPaysForWhatHeHasNoPartIn) {
    records.Get<Player>(2).items = {{Goods::kCurrency, kPrice}};
    records.Get<SharedDraw>(2) = {.session = 5, .gacha_id = 2700001, .host = 1, .room = 7};
    Draw() = {.session = 5, .gacha_id = 2700001, .host = 1, .room = 7, .guests = {2}};
    EXPECT_EQ(Ask("ConfirmMultiGacha.do"), 0);
    // He has left the room.
    EXPECT_EQ(Goods::CountOf(records.Get<Player>(2), Goods::kCurrency), kPrice);
    EXPECT_EQ(SharedDraw::ToResume(call, 2), nullptr);

    const struct {
        const char *path, *fields;
    } refused[] = {
        {"StartMultiGachaSession.do", "gacha_id=2700001&room_id=7"},                   // no such room
        {"StartMultiGachaSession.do", "gacha_id=2700001&room_id=0&other_user_ids=2"},  // nobody sits beside him
        {"StartMultiGachaSession.do", "gacha_id=2315001&room_id=0"},                   // a lottery for one
        {"GachaExec.do", "id=2700001"},                                                // and one for several
        {"JoinMultiGachaSession.do", "host_user_id=2"},
    };
    player.items = {{Goods::kCurrency, kPrice}};
    Draw() = {};
    for (const auto& [path, fields] : refused) EXPECT_NE(Ask(path, fields), 0) << path << '?' << fields;
    EXPECT_EQ(Left(), kPrice);
    player.items = {{Goods::kCurrency, kPrice - 1}};
    EXPECT_NE(Ask("StartMultiGachaSession.do", "gacha_id=2700001&room_id=0"), 0);
}

}  // namespace
