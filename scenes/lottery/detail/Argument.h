#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Gacha::Detail {

// What the overlay "Gacha.Detail", everything about a lottery and its chances, is opened with.
struct Argument : Engine::Boxed {
    Argument(int32_t gachaId, int32_t gachaCategory, std::function<void(int32_t)> closed)
        : gachaId(gachaId), gachaCategory(gachaCategory), closed(std::move(closed)) {}

    int32_t gachaId;  // of the single draw, or without one of the multiple
    int32_t gachaCategory;
    std::function<void(int32_t button)> closed;
};

}  // namespace Ivra::Scenes::Gacha::Detail
