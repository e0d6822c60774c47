#pragma once

#include <cstdint>

#include "engine/object/Component.h"

namespace Engine {

// What a component is to those who lay out and draw the scene. They meet every component in every frame, so the answer
// is found once for each class.
enum class ScenePart : uint8_t { None, Graphic, Renderer, Canvas, CanvasGroup, RectMask, SortingGroup, Scrollbar };

ScenePart PartOf(const Component& component);

}  // namespace Engine
