#pragma once

#include <cstdint>

#include "engine/reflect/Enum.h"

namespace Ivra {

// The maps of the world. A stage's id is map * 1000 + its number, a quest's id map * 100000 + stage number * 100 +
// level: 100001301 is the first quest of stage 13 of the map Tree.
NAMED_ENUM(MapElement, None = -1, Dev = 100, Tree = 1000, Fire, Water, Wood, Light, Dark, Mei, NewFire = 1101, NewWater,
           NewWood, NewLight, NewDark, Event = 2000, Adventure = 3000, AdvFire, AdvWater, AdvWood, AdvLight, AdvDark,
           AdvAncientFire = 3101, AdvAncientWater, AdvAncientWood, AdvAncientLight, AdvAncientDark)

}  // namespace Ivra
