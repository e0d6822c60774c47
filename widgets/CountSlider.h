#pragma once

#include <cstdint>
#include <functional>

#include "engine/ui/Slider.h"
#include "framework/ui/widgets/ButtonAnimation.h"

namespace Ivra::Scenes::Common {

// Chooses a whole number: by dragging, or step by step with two buttons beside it.
class CountSlider : public Engine::Component {
public:
    Engine::Ref<Engine::Slider> slider;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnPlus, btnMinus;
    bool roundsDown = false;  // a handle between two numbers means the lower one instead of the nearest
    RECORD(CountSlider, slider, btnPlus, btnMinus, roundsDown)

    std::function<void(int32_t)> onChange;

    // Tells nobody.
    void Setup(int32_t min, int32_t max, int32_t value);
    int32_t Value() const { return value_; }
    int32_t Min() const { return min_; }
    int32_t Max() const { return max_; }
    void SetValue(int32_t value);
    // Numbers above it can't be chosen for now, although the slider reaches further.
    void SetCap(int32_t cap);

protected:
    void OnCreate() override;

private:
    void OnChangeGauge(float place);
    void SetPlusMinusButtonStatus();

    int32_t value_ = 0, min_ = 0, max_ = 0, cap_ = 0;
};

}  // namespace Ivra::Scenes::Common
