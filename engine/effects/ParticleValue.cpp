#include "engine/effects/ParticleValue.h"

namespace Engine {

float ParticleValue::Evaluate(float time, float chance) const {
    const auto between = [chance](float min, float max) { return min + (max - min) * chance; };
    switch (mode) {
        case Mode::Constant:
            return constant;
        case Mode::TwoConstants:
            return between(constantMin, constant);
        case Mode::Curve:
            return curve.Evaluate(time) * multiplier;
        case Mode::TwoCurves:
            return between(curveMin.Evaluate(time), curve.Evaluate(time)) * multiplier;
    }
    return constant;
}

Color ParticleColor::Evaluate(float time, float chance) const {
    if (keys.empty()) return isRandom ? Lerp(color, other, chance) : color;
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0) return keys.front().color;
    if (next == keys.size()) return keys.back().color;
    const Key &a = keys[next - 1], &b = keys[next];
    return Lerp(a.color, b.color, (time - a.time) / (b.time - a.time));
}

}  // namespace Engine
