#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// A value that the player sets by dragging a handle, or a gauge that only shows one.
class Slider : public Selectable, public DragHandler {
public:
    Event<float> onValueChanged;

    float Value() const { return value_; }
    // Kept within the limits, and whole where only whole numbers are allowed.
    void SetValue(float value);
    void SetValueSilently(float value);
    float MinValue() const { return minValue_; }
    float MaxValue() const { return maxValue_; }
    // The value moves with them, when it must.
    void SetLimits(float min, float max);
    // The value's place between the limits, 0 to 1.
    float NormalisedValue() const;
    void SetNormalisedValue(float place) { SetValue(minValue_ + (maxValue_ - minValue_) * place); }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnFieldsSet() override;

    float value_ = 0, minValue_ = 0, maxValue_ = 1;
    bool wholeNumbers_ = false;
    BarDirection direction_ = BarDirection::LeftToRight;
    OptionalRef<Transform> fillRect_;    // reaches from the start to the value
    OptionalRef<Transform> handleRect_;  // stands at the value; its parent is the track

public:
    DERIVED_RECORD(Slider, Selectable, value_, minValue_, maxValue_, wholeNumbers_, direction_, fillRect_, handleRect_)

private:
    float Allowed(float value) const;
    void Place();
    const Transform* Track() const;

    float grip_ = 0;  // how far from the handle's middle the finger holds it, as a share of the track
};

}  // namespace Engine
