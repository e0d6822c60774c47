#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle {

// How large the numbers of damage and heals are shown; the names are also the animations'.
enum class SpriteSize : int32_t { S, M, L, LL };

}  // namespace Ivra::Scenes::Battle
