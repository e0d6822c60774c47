#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Value.h"

namespace Ivra::Http::ActRoom {
struct ActRoom;
}
namespace Ivra::Scenes::Common {
struct QuestSelect;
}

// How other screens open the overlay "Map.Quest.Multi.Room".
namespace Ivra::Scenes::Map::Quest::Multi::Room {

struct Argument : Engine::Boxed {
    std::shared_ptr<Common::QuestSelect> quest_select;
    std::shared_ptr<Http::ActRoom::ActRoom> room;          // the room to enter; without one the player opens his own:
    std::string passWord;                                  // empty: none
    int32_t level = 0;                                     // an Ivra::RoomLevel
    int32_t element = 0;                                   // 1: for players who are good against the quest's element
    bool isGuild = false, isNear = false;                  // for the guild alone, for players nearby alone
    std::function<void(int32_t error_res_code)> callback;  // the room has gone; 0 without an error
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
