#pragma once

#include <cmath>
#include <cstddef>
#include <cstdint>

// What the game server enforces and the screens tell beforehand: prices, limits, how cards grow, and when a day begins.
// Both take it from here, so that a player pays and gets what he was told.
namespace Ivra::Rules {

constexpr int32_t kContinuePrice = 20;       // in the paid currency, after a defeat
constexpr int32_t kStaminaPrice = 20;        // in the paid currency, when no item is at hand
constexpr int32_t kGuildPrice = 50'000;      // in silver bells, for a new guild
constexpr int32_t kExpOfItem = 50;           // that a card gets from one ItemDef::BEAN
constexpr int32_t kMostExchanges = 200;      // at once, of an offer without a limit
constexpr size_t kLongestChatMessage = 150;  // in letters
constexpr size_t kLongestName = 10;          // likewise, of a player

constexpr int64_t kDay = 24 * 3'600'000;     // in milliseconds, as all times
constexpr int64_t kMorning = 4 * 3'600'000;  // how long before UTC's midnight a day begins: at 5 o'clock in Japan
// Days are counted from 1970 on.
constexpr int64_t DayOf(int64_t time) { return (time + kMorning) / kDay; }

// A card's hit points or attack at a level: evenly between the first level and the last, rounded up. Single precision
// in exactly this order; any other is off by one for some levels.
inline int32_t GrownValue(int32_t level, int32_t first, int32_t last, int32_t maxLevel) {
    if (maxLevel <= 1) return first;
    const float growth = static_cast<float>(level - 1) * (static_cast<float>(last) - static_cast<float>(first));
    return static_cast<int32_t>(std::ceil(growth / static_cast<float>(maxLevel - 1) + static_cast<float>(first)));
}

}  // namespace Ivra::Rules
