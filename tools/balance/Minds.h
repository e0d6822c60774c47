#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <random>

#include "words/kana/Kana.h"

namespace Ivra::Scenes::Battle {

// One card of the hand, with the letter that it is to bear, and the slot for it.
struct Laying {
    int32_t hand = 0;
    Kana letter;
    int32_t slot = 0;
};

// How a player chooses his next card. The careless one lays the next card onto the next slot. The ordinary one tries
// some layings and sees common words of up to four letters. The strong one tries all and knows every word.
struct Mind {
    const char* name;
    std::function<Laying(std::mt19937& dice)> choose;
};
extern const std::array<Mind, 3> kMinds;
constexpr size_t kOrdinary = 1;

}  // namespace Ivra::Scenes::Battle
