#pragma once

#include <cstdint>
#include <random>

namespace Ivra::Scenes::MiniGame {

// The small games' own dice; those of Util::Random belong to battles.
inline std::mt19937& Chance() {
    static std::mt19937 chance{std::random_device()()};
    return chance;
}

// `count` is at least 1.
inline int32_t DrawBelow(size_t count) {
    return std::uniform_int_distribution<int32_t>(0, static_cast<int32_t>(count) - 1)(Chance());
}

}  // namespace Ivra::Scenes::MiniGame
