#pragma once

#include <functional>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Map::Profile {

// The scene "Map.Profile": how the player shows himself to others.
struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> closed) : closed(std::move(closed)) {}

    std::function<void()> closed;
};

}  // namespace Ivra::Scenes::Map::Profile
