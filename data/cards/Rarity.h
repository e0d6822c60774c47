#pragma once

#include <cstdint>

namespace Ivra {

// How rare a card is, as rows and answers number it.
enum Rarity : int32_t { RARITY_NONE, RARITY_N, RARITY_HN, RARITY_R, RARITY_SR, RARITY_SSR, RARITY_UR, RARITY_MAX };

}  // namespace Ivra
