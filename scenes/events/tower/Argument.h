#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

// How other screens open the overlay "Map.EventDetail.EventTowerDialog": how the tower is played, and what its floors
// earn.
namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog {

struct Argument : Engine::Boxed {
    Argument(int32_t eventID, int32_t floor, int32_t maxFloor, int64_t end_ts, bool isRewrad,
             std::function<void()> closed = {})
        : eventID(eventID),
          floor(floor),
          maxFloor(maxFloor),
          end_ts(end_ts),
          isRewrad(isRewrad),
          closed(std::move(closed)) {}

    int32_t eventID, floor, maxFloor;
    int64_t end_ts;
    bool isRewrad;  // opens with the rewards
    std::function<void()> closed;
};

}  // namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog
