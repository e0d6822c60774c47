#pragma once

#include <initializer_list>
#include <vector>

#include "engine/reflect/Record.h"

namespace Engine {

// A point of a curve, with the slopes at which the curve arrives at it and leaves it.
struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;
    RECORD(CurveKey, time, value, inTangent, outTangent)
};

// A value over time: keys joined by cubic Hermite pieces, held at the first and last key's value outside their times.
// An infinite slope makes a step: the earlier key's value holds until the next key.
// Templates write a curve as its keys: [[0, 0], [1, 1, 0, 0]].
class Curve {
public:
    Curve() = default;
    Curve(std::initializer_list<CurveKey> keys) : keys(keys) {}
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // 0 for a curve without keys.
    float Evaluate(float time) const;
    float operator()(float time) const { return Evaluate(time); }
    bool IsEmpty() const { return keys.empty(); }
    float EndTime() const { return keys.empty() ? 0 : keys.back().time; }

    std::vector<CurveKey> keys;  // in the order of their times
    RECORD(Curve, keys)
};

}  // namespace Engine
