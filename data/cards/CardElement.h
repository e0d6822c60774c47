#pragma once

#include <cstdint>

namespace Ivra {

// What a card, an enemy or a letter is made of. Arrays by element are indexed with these.
enum class CardElement : int32_t { None, Fire, Water, Wood, Light, Dark, Mei, Heaven, Num };

// The people a card belongs to; its row calls it `species`.
enum class CardRace : int32_t { None, God, Devil, Hero, Dragon, Beast, Astral, Material, Num };

}  // namespace Ivra
