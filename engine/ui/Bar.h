#pragma once

#include "engine/base/Math.h"
#include "engine/reflect/Enum.h"
#include "engine/ui/PointerEvent.h"

// What sliders and scrollbars share: parts that lie along a track. Places on the track are shares of its length, 0
// where the small values are.

namespace Engine {

NAMED_ENUM(BarDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Makes the part reach from one place of its parent, the track, to another.
void SpanTrack(Transform& part, BarDirection direction, float from, float to);
// The place under the finger; beyond the ends it is below 0 or above 1.
float PlaceOnTrack(const Transform& track, BarDirection direction, const PointerEvent& event);

}  // namespace Engine
