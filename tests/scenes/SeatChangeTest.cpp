#include "multiplay/session/MultiplayManager.h"
#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"
#include "scenes/quest_rooms/room/View.h"
#include "tests/scenes/SceneTest.h"

using Ivra::MultiplayManager;
using Ivra::UserProperty;
using Ivra::Scenes::Map::Quest::Multi::Room::PosChange::MultiPosChangeData;

// New seats come from another player's client: whoever takes over wrong ones loses members, or puts them on no seat.
TEST_F(SceneTest, OnlyAWholeChangeOfTheSeatsCounts) {
    MultiplayManager& room = MultiplayManager::Instance();
    for (const auto& [seat, number] : {std::pair(1, 1), std::pair(3, 2)})
        room.Players()[seat] =
            std::make_shared<UserProperty>(UserProperty{.index = seat, .roomUserNo = number, .id = 100 + number});
    const struct {
        const char* name;
        MultiPosChangeData change;
        bool isError, isErrorHere;  // by itself; in this room
    } cases[] = {
        {"two change places", {101, {102, 0, 101, 0}, {2, 0, 1, 0}, {3, 2, 1, 4}, {1, 2, 3, 4}}, false, false},
        {"nobody sends it", {0, {102, 0, 101, 0}, {2, 0, 1, 0}, {3, 2, 1, 4}, {1, 2, 3, 4}}, true, false},
        {"nothing in it", {101, {}, {}, {}, {}}, true, true},
        {"a seat for two", {101, {102, 0, 101, 0}, {2, 0, 1, 0}, {3, 2, 1, 4}, {1, 1, 3, 4}}, true, true},
        {"no seat", {101, {102, 0, 101, 0}, {2, 0, 1, 0}, {3, 2, 1, 4}, {0, 0, 3, 4}}, false, true},
        {"somebody is left out", {101, {0, 0, 101, 0}, {0, 0, 1, 0}, {3, 2, 1, 4}, {1, 2, 3, 4}}, false, true},
        {"another one in his place", {101, {102, 0, 101, 0}, {7, 0, 1, 0}, {3, 2, 1, 4}, {1, 2, 3, 4}}, false, true}};
    const auto* view = Ivra::Scenes::Map::Quest::Multi::Room::View::Create();
    for (const auto& it : cases) {
        SCOPED_TRACE(it.name);
        EXPECT_EQ(it.change.IsErrorValidate(), it.isError);
        EXPECT_EQ(view->IsErrorValidateDeckView(it.change), it.isErrorHere);
    }
    room.Players().clear();
    Engine::SceneObject::Destroy(view->gameObject);
}
