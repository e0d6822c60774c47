#pragma once

#include <functional>

#include "engine/base/Math.h"

// How the device is being moved, for tools that a shake opens. A desktop computer lies still.
class Motion {
public:
    static bool HasGyroscope();
    // How fast it turns, in radians a second; only while the gyroscope is on.
    static Engine::Vector3 RotationRate();
    static void SetGyroscope(bool isOn);
    // What pulls at it, in units of gravity: 1 at rest.
    static Engine::Vector3 Acceleration();

    // Tests move the device through these. Empty functions bring the real one back.
    static void SetProbe(std::function<Engine::Vector3()> rotationRate, std::function<Engine::Vector3()> acceleration);
};
