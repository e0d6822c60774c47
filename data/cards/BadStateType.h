#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle {

// What enemies lay on cards. Arrays by bad state have TypeNum entries.
enum class BadStateType : int32_t {
    None,
    Poison,
    Dummy1,
    Dummy2,
    Sleep,
    Dummy3,
    Curse,
    Confusion,
    Pollution,
    Burning,
    TuneUp,
    Debilitation,
    Mutation,
    Oblivion,
    TypeNum,
};

}  // namespace Ivra::Scenes::Battle
