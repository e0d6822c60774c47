#pragma once

#include "engine/animation/Curve.h"

// The curves that effects begin with.

// A straight line from 0 to 1.
inline Engine::Curve StraightRamp() { return {{0, 0, 0, 1}, {1, 1, 1, 0}}; }
// From 0 to 1 and from 1 to 0, slow at both ends.
inline Engine::Curve SoftRise() { return {{0, 0}, {1, 1}}; }
inline Engine::Curve SoftFall() { return {{0, 1}, {1, 0}}; }
// The same value everywhere.
inline Engine::Curve Always(float value) { return {{0, value}, {1, value}}; }
