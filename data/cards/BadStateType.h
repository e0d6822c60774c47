#pragma once

#include "engine/reflect/Enum.h"

namespace Ivra::Scenes::Battle {

// What enemies lay on cards. Arrays by bad state have TypeNum entries.
NAMED_ENUM(BadStateType, None, Poison, Dummy1, Dummy2, Sleep, Dummy3, Curse, Confusion, Pollution, Burning, TuneUp,
           Debilitation, Mutation, Oblivion, TypeNum)

}  // namespace Ivra::Scenes::Battle
