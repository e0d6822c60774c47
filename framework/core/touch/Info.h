#pragma once

#include "engine/base/Math.h"

namespace ZLKIT::Touch {

// One reading of one finger. Positions are the screen's pixels from the lower left corner.
struct Info {
    Engine::Vector2 currentPosition;
    Engine::Vector2 initPosition;   // where the gesture began, as the manager knew when it made the reading
    Engine::Vector2 direction;      // from there to here, of length 1; zero when it is the same place
    Engine::Vector2 deltaPosition;  // since the frame before
    float speed = 0;                // pixels per second of game time; 0 while that stands still
};

}  // namespace ZLKIT::Touch
