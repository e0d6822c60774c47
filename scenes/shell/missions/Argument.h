#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Value.h"

// How other screens open the lists of missions.
namespace Ivra::Scenes::Map::Mission {

// The scene "Map.Mission".
struct Argument : Engine::Boxed {
    int32_t type = 0;
    std::function<void()> closed;
    int32_t filterSubCategoryId = -1;
};

namespace Pannel {

// Which sheet of missions; the store keeps their notices and pictures in this order.
constexpr int32_t kBeginnerBoard = 0, kEventBoard = 1;

// The scene "Map.Mission.Pannel".
struct Argument : Engine::Boxed {
    explicit Argument(int32_t type, std::function<void()> closed = {}) : type(type), closed(std::move(closed)) {}

    int32_t type;
    std::function<void()> closed;
};

}  // namespace Pannel
}  // namespace Ivra::Scenes::Map::Mission
