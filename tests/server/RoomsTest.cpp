#include "server/calls/rooms/Rooms.h"
#include "server/rules/Clock.h"
#include "tests/server/CallTest.h"

namespace {

TEST_F(CallTest, WhoeverGuessesAPasswordHasToWait) {
    const auto search = [this](int32_t pass) {
        return Ask("GetActRoomList.do", "is_pass_room=True&pass=" + std::to_string(pass));
    };
    for (int32_t i = 0; i < 20; ++i) EXPECT_EQ(search(4711), 0) << "he waits for his friend's room";
    for (int32_t pass = 1; pass < 10; ++pass) EXPECT_EQ(search(pass), 0);
    EXPECT_NE(search(10), 0);
    EXPECT_NE(search(4711), 0);
    EXPECT_EQ(Ask("GetActRoomList.do", ""), 0) << "rooms without one";
    Clock::Pass(Clock::kMinute);
    EXPECT_EQ(search(4711), 0);
    Clock::Pass(-Clock::kMinute);
}

TEST_F(CallTest, RoomsHaveTheirOwnersAndGuilds) {
    for (const int32_t user : {2, 3}) records.Get<Player>(user).user_id = user;
    records.Get<Player>(2).guild_id = 5;
    records.Get<ListedRoom>(7) = {.owner = 1, .guild = 5};
    records.Get<ListedRoom>(8) = {.owner = 1};
    const struct {
        int64_t user;
        const char* room;
        bool mayEnter;
    } cases[] = {{2, "7", true}, {3, "7", false}, {3, "8", true}, {3, "9", false}, {3, "x", false}, {99, "8", false}};
    for (const auto& [user, room, mayEnter] : cases) {
        EXPECT_EQ(MayEnterRoom(records, user, room, false), mayEnter) << user << " into " << room;
        EXPECT_FALSE(MayEnterRoom(records, user, room, true)) << user << " makes " << room;
    }
    records.Get<Player>(1).user_id = 1;
    EXPECT_TRUE(MayEnterRoom(records, 1, "7", true));
}

}  // namespace
