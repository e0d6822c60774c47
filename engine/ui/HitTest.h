#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A graphic under a finger, and the camera that shows it (nullptr for canvases without one).
struct GraphicHit {
    Graphic* graphic = nullptr;
    Camera* camera = nullptr;
};

// The topmost graphic that takes touches there: what is drawn last covers the others, groups and masks count.
GraphicHit HitTest(Vector2 screenPoint);

// The camera that shows a canvas.
Camera* CameraOf(const Canvas& rootCanvas);

}  // namespace Engine
