#pragma once

#include "engine/base/Math.h"

namespace Engine {

// From where a picture is taken, and on which pixels the points of the world fall. Pixels count from the picture's
// lower left corner.
struct View {
    Vector3 position;
    Vector3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    Vector2 centre;   // the pixel that `forward` points at
    float scale = 1;  // pixels for one unit; with perspective, for one unit at distance 1
    bool isPerspective = false;
    float nearPlane = -1e9f, farPlane = 1e9f;

    // z is the distance along `forward`. What lies behind the viewer has no pixel: only z tells.
    Vector3 ToScreen(const Vector3& world) const;
    Vector3 ToWorld(const Vector3& screen) const;
    // The same picture on a surface with so many pixels for each.
    View Enlarged(float factor) const;
};

}  // namespace Engine
