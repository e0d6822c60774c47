#include "widgets/CountSlider.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

void CountSlider::OnCreate() {
    slider->onValueChanged.AddListener(this, [this](float place) { OnChangeGauge(place); });
    btnPlus->onClick = [this] { SetValue(value_ + 1); };
    btnMinus->onClick = [this] { SetValue(value_ - 1); };
}

void CountSlider::Setup(int32_t min, int32_t max, int32_t value) {
    min_ = min;
    max_ = cap_ = std::max(min, max);
    // New limits may move the handle, which isn't the player's choice.
    const auto listener = std::exchange(onChange, nullptr);
    slider->SetLimits(static_cast<float>(min_), static_cast<float>(std::max(max_, min_ + 1)));
    onChange = listener;
    value_ = std::clamp(value, min_, max_);
    slider->SetValueSilently(static_cast<float>(value_));
    slider->SetInteractable(min_ < max_);
    SetPlusMinusButtonStatus();
}

void CountSlider::SetValue(int32_t value) {
    const int32_t chosen = std::clamp(value, min_, cap_);
    slider->SetValueSilently(static_cast<float>(chosen));
    if (chosen == value_) return;
    value_ = chosen;
    SetPlusMinusButtonStatus();
    if (const auto callback = onChange) callback(chosen);
}

void CountSlider::SetCap(int32_t cap) {
    cap_ = std::clamp(cap, min_, max_);
    SetPlusMinusButtonStatus();
}

void CountSlider::OnChangeGauge(float place) {
    const auto number = static_cast<int32_t>(roundsDown ? std::floor(place) : std::nearbyint(place));
    const int32_t chosen = std::clamp(number, min_, cap_);
    if (chosen != number || !roundsDown) slider->SetValueSilently(static_cast<float>(chosen));
    if (chosen == value_) return;
    value_ = chosen;
    SetPlusMinusButtonStatus();
    if (const auto callback = onChange) callback(chosen);
}

void CountSlider::SetPlusMinusButtonStatus() {
    btnPlus->EnableButton(value_ < cap_);
    btnMinus->EnableButton(min_ < value_);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CountSlider)
