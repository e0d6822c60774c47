#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// Shows which part of something long is visible, and moves there when dragged.
class Scrollbar : public Selectable, public DragHandler {
public:
    Event<float> onValueChanged;

    float Value() const { return value_; }  // 0 to 1
    void SetValue(float value);
    // The handle's length, as a share of the track; never less than `minSize`, so that a finger finds it in the longest
    // list.
    float HandleSize() const { return size_; }
    void SetHandleSize(float size);
    void SetHandleRect(Transform* handle);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnFieldsSet() override;

    float value_ = 0, size_ = 0.2f, minSize_ = 0.15f;
    BarDirection direction_ = BarDirection::LeftToRight;
    OptionalRef<Transform> handleRect_;  // its parent is the track

public:
    DERIVED_RECORD(Scrollbar, Selectable, value_, size_, minSize_, direction_, handleRect_)

private:
    void Place();
    float HandleStart() const { return value_ * (1 - size_); }

    float grip_ = 0;  // how far from the handle's start the finger holds it, as a share of the track
};

}  // namespace Engine
