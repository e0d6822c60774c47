#include "engine/ui/Scrollbar.h"

#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(Engine::Scrollbar)

namespace Engine {

void Scrollbar::SetValue(float value) {
    value = std::clamp(value, 0.f, 1.f);
    if (value == value_) return;
    value_ = value;
    Place();
    onValueChanged.Invoke(value_);
}

void Scrollbar::SetHandleSize(float size) {
    size_ = std::clamp(size, minSize_, 1.f);
    Place();
}

void Scrollbar::SetHandleRect(Transform* handle) {
    handleRect_ = handle;
    Place();
}

void Scrollbar::Place() {
    if (handleRect_) SpanTrack(*handleRect_, direction_, HandleStart(), HandleStart() + size_);
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!handleRect_ || !IsInteractable()) return;
    const bool isOnHandle = IsInside(*handleRect_, event.position, event.camera);
    const float finger = PlaceOnTrack(*handleRect_->Parent(), direction_, event);
    grip_ = isOnHandle ? finger - HandleStart() : size_ / 2;
    OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent& event) {
    if (!handleRect_ || !IsInteractable() || size_ >= 1) return;
    SetValue((PlaceOnTrack(*handleRect_->Parent(), direction_, event) - grip_) / (1 - size_));
}

void Scrollbar::OnEnable() {
    Selectable::OnEnable();
    Place();
}

void Scrollbar::OnFieldsSet() {
    Selectable::OnFieldsSet();
    Place();
}

}  // namespace Engine
