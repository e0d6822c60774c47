/*
 * Keeps a room password as text and as a number that SetJoinPassWord brings in step.
 */
#include "data/store/model/MultiRoomSetting.h"

#include <charconv>
#include <utility>

namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting {

void MultiRoomSetting::SetJoinPassWord(std::string text) {
    joinPass = std::move(text);
    // Zeroed first, because from_chars leaves the number untouched when the text doesn't begin
    // with one: "NONE" gives 0, "0042" gives 42.
    joinPassInt = 0;
    std::from_chars(joinPass.data(), joinPass.data() + joinPass.size(), joinPassInt);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting
