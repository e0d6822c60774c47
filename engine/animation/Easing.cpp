/*
 * Maps progress to eased progress. Each In shape is written once; its Out form is the same shape
 * turned round, 1 - f(1 - k), and InOut joins the two halves.
 */
#include "engine/animation/Easing.h"

#include <array>
#include <cmath>
#include <numbers>

namespace Engine {

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// Four pieces of one parabola, each raised to its floor. For k = 0.5 the second applies: the
// distance to its middle is about -0.045, which gives 0.766.
float Bounce(float k) {
    constexpr float height = 7.5625f, width = 2.75f;
    for (const auto [end, middle, floor] : {std::array{1.f, 0.f, 0.f}, std::array{2.f, 1.5f, 0.75f},
                                            std::array{2.5f, 2.25f, 0.9375f}, std::array{width, 2.625f, 0.984375f}}) {
        if (k > end / width) continue;
        const float distance = k - middle / width;
        return height * distance * distance + floor;
    }
    return 1;
}

// The second half mirrors the first.
template <class Curve>
float InOut(float k, const Curve& in) {
    // With a square, 0.75 gives in(0.5) = 0.25 and so 0.875.
    return k < 0.5f ? in(2 * k) / 2 : 1 - in(2 - 2 * k) / 2;
}

}  // namespace

float Ease(Easing easing, float k) {
    const auto quad = [](float x) { return x * x; };
    const auto cubic = [](float x) { return x * x * x; };
    const auto sine = [](float x) { return 1 - std::cos(x * kPi / 2); };
    // Dips below 0 on the way, to about -0.088 at 0.5, yet ends at 1.
    const auto back = [](float x) { return x * x * (2.70158f * x - 1.70158f); };
    switch (easing) {
        case Easing::Linear:
            return k;
        case Easing::InSine:
            return sine(k);
        case Easing::OutSine:
            return 1 - sine(1 - k);
        case Easing::InOutSine:
            return InOut(k, sine);
        case Easing::InQuad:
            return quad(k);
        case Easing::OutQuad:
            return 1 - quad(1 - k);
        case Easing::InOutQuad:
            return InOut(k, quad);
        case Easing::InCubic:
            return cubic(k);
        case Easing::OutCubic:
            return 1 - cubic(1 - k);
        case Easing::InOutCubic:
            return InOut(k, cubic);
        case Easing::InBack:
            return back(k);
        case Easing::OutBack:
            return 1 - back(1 - k);
        case Easing::OutElastic:
            // The ends are returned as they are, because the formula gives about 1.0005 at 1.
            return k <= 0 || k >= 1 ? k : std::exp2(-10 * k) * std::sin((k * 10 - 0.75f) * 2 * kPi / 3) + 1;
        case Easing::OutBounce:
            return Bounce(k);
        case Easing::Step:
            return k < 1 ? 0.f : 1.f;
    }
    // Reached only by a number outside the enum, which runs linearly.
    return k;
}

}  // namespace Engine
