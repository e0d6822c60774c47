#include "engine/ui/Toggle.h"

#include "engine/object/ClassRegistry.h"
#include "engine/ui/ToggleGroup.h"

REGISTER_COMPONENT(Engine::Toggle)
REGISTER_COMPONENT(Engine::ToggleGroup)

namespace Engine {

void Toggle::SetOn(bool isOn) {
    if (!Change(isOn)) return;
    if (isOn && group_) {
        for (Toggle* other : group_->Toggles()) {
            if (other != this) other->SetOn(false);
        }
    }
    onValueChanged.Invoke(isOn_);
}

void Toggle::SetOnSilently(bool isOn) {
    if (!Change(isOn) || !isOn || !group_) return;
    for (Toggle* other : group_->Toggles()) {
        if (other != this) other->Change(false);
    }
}

bool Toggle::Change(bool isOn) {
    if (isOn == isOn_) return false;
    isOn_ = isOn;
    ShowMark();
    return true;
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (group_) std::erase(group_->toggles_, this);
    group_ = group;
    if (!group || !IsActive()) return;
    // One that comes in switched on gives way to the one that is chosen already.
    if (group->Chosen() && isOn_) SetOn(false);
    group->toggles_.push_back(this);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (!IsActive() || !IsInteractable()) return;
    if (isOn_ && group_ && !group_->allowsNone) return;
    SetOn(!isOn_);
}

void Toggle::OnEnable() {
    Selectable::OnEnable();
    ShowMark();
    SetGroup(group_);
}

void Toggle::OnDisable() {
    if (group_) std::erase(group_->toggles_, this);
    Selectable::OnDisable();
}

void Toggle::OnFieldsSet() {
    Selectable::OnFieldsSet();
    ShowMark();
    if (IsActive()) SetGroup(group_);
}

void Toggle::ShowMark() {
    if (graphic_) graphic_->CrossFadeAlpha(isOn_ ? 1 : 0, 0);
}

std::vector<Toggle*> ToggleGroup::Toggles() const { return {toggles_.begin(), toggles_.end()}; }

Toggle* ToggleGroup::Chosen() const {
    for (const Ref<Toggle>& toggle : toggles_) {
        if (toggle && toggle->IsOn()) return toggle;
    }
    return nullptr;
}

}  // namespace Engine
