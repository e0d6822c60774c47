#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Setting::GachaHistory {

// What the overlay "Setting.GachaHistory", all that the player has drawn from a lottery, is opened with.
struct Argument : Engine::Boxed {
    Argument(int32_t gachaGroupID, std::function<void(int32_t)> closed)
        : gachaGroupID(gachaGroupID), closed(std::move(closed)) {}

    int32_t gachaGroupID;  // 0 for all lotteries
    std::function<void(int32_t button)> closed;
};

}  // namespace Ivra::Scenes::Setting::GachaHistory
