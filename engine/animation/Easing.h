#pragma once

#include "engine/reflect/Enum.h"

namespace Engine {

// The usual ways to go from 0 to 1. In starts slowly, Out ends slowly; Back overshoots, Step changes at the end.
NAMED_ENUM(Easing, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
           InBack, OutBack, OutElastic, OutBounce, Step)

// `k` from 0 to 1.
float Ease(Easing easing, float k);

}  // namespace Engine
