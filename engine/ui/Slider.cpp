#include "engine/ui/Slider.h"

#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(Engine::Slider)

namespace Engine {

void Slider::SetValue(float value) {
    const float before = value_;
    SetValueSilently(value);
    if (value_ != before) onValueChanged.Invoke(value_);
}

void Slider::SetValueSilently(float value) {
    value_ = Allowed(value);
    Place();
}

void Slider::SetLimits(float min, float max) {
    minValue_ = min;
    maxValue_ = max;
    SetValue(value_);
    Place();
}

float Slider::Allowed(float value) const {
    if (wholeNumbers_) value = std::round(value);
    return std::max(minValue_, std::min(value, maxValue_));
}

float Slider::NormalisedValue() const {
    return maxValue_ > minValue_ ? (value_ - minValue_) / (maxValue_ - minValue_) : 0;
}

void Slider::Place() {
    const float place = NormalisedValue();
    if (fillRect_) SpanTrack(*fillRect_, direction_, 0, place);
    if (handleRect_) SpanTrack(*handleRect_, direction_, place, place);
}

const Transform* Slider::Track() const {
    const Transform* part = handleRect_ ? handleRect_.Get() : fillRect_.Get();
    return part ? part->Parent() : transform;
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!IsInteractable()) return;
    const bool isOnHandle = handleRect_ && IsInside(*handleRect_, event.position, event.camera);
    grip_ = isOnHandle ? PlaceOnTrack(*Track(), direction_, event) - NormalisedValue() : 0;
    OnDrag(event);
}

void Slider::OnDrag(PointerEvent& event) {
    if (IsInteractable()) SetNormalisedValue(PlaceOnTrack(*Track(), direction_, event) - grip_);
}

void Slider::OnEnable() {
    Selectable::OnEnable();
    Place();
}

void Slider::OnFieldsSet() {
    Selectable::OnFieldsSet();
    SetValueSilently(value_);
}

}  // namespace Engine
