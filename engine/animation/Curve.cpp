/*
 * Finds the two keys around a time by binary search, which needs keys sorted by time, and blends
 * their values and slopes.
 */
#include "engine/animation/Curve.h"

#include <algorithm>
#include <cmath>

namespace Engine {

// Both slopes stay 0, so the curve is flat at its ends.
Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return {{startTime, startValue}, {endTime, endValue}};
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    // Negated so that NaN ends here too; the search would find no key for it.
    if (!(time < keys.back().time)) return keys.back().value;
    const auto after = std::upper_bound(keys.begin(), keys.end(), time,
                                        [](float time, const CurveKey& key) { return time < key.time; });
    const CurveKey &a = after[-1], &b = *after;
    if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value;
    // Slopes are per unit of time, hence the scaling by the span.
    const float span = b.time - a.time;
    const float k = (time - a.time) / span, k2 = k * k, k3 = k2 * k;
    return (2 * k3 - 3 * k2 + 1) * a.value + (k3 - 2 * k2 + k) * span * a.outTangent + (3 * k2 - 2 * k3) * b.value +
           (k3 - k2) * span * b.inTangent;
}

}  // namespace Engine
