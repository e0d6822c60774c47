#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/base/Math.h"

namespace Engine {

// A number of a particle system: the same for all, along a curve, or different for each particle between two bounds.
// Templates write a fixed number plainly, and a range as {"mode": "TwoConstants", "constantMin": 1, "constant": 2}.
struct ParticleValue {
    MEMBER_ENUM(Mode, Constant, Curve, TwoCurves, TwoConstants)

    float constant = 0;  // the upper one of two
    Mode mode = Mode::Constant;
    float constantMin = 0;
    float multiplier = 1;  // of the curves
    Engine::Curve curve, curveMin;
    RECORD(ParticleValue, constant, mode, constantMin, multiplier, curve, curveMin)

    ParticleValue() = default;
    ParticleValue(float constant) : constant(constant) {}
    ParticleValue(float min, float max) : constant(max), mode(Mode::TwoConstants), constantMin(min) {}

    // `time` and `chance` from 0 to 1; the same chance gives the same place between the bounds.
    float Evaluate(float time, float chance) const;
};

// A colour over time, or between two for each particle.
struct ParticleColor {
    struct Key {
        float time = 0;
        Color color;
        RECORD(Key, time, color)
    };

    Color color;
    std::vector<Key> keys;  // in place of `color`, over 0..1
    Color other;            // with `isRandom`: each particle lies somewhere between `color` and this
    bool isRandom = false;
    RECORD(ParticleColor, color, keys, other, isRandom)

    ParticleColor() = default;
    ParticleColor(const Color& color) : color(color) {}
    Color Evaluate(float time, float chance) const;
};

}  // namespace Engine
