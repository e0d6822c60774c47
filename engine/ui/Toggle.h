#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/ToggleGroup.h"

namespace Engine {

// A switch that a tap turns on and off. In a group at most one toggle is on.
class Toggle : public Selectable, public PointerClickHandler {
public:
    Event<bool> onValueChanged;

    bool IsOn() const { return isOn_; }
    void SetOn(bool isOn);
    // Without telling the listeners, those of other toggles in the group included.
    void SetOnSilently(bool isOn);
    ToggleGroup* Group() const { return group_; }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsSet() override;

    bool isOn_ = false;
    OptionalRef<Graphic> graphic_;  // the mark that shows while it is on
    OptionalRef<ToggleGroup> group_;

public:
    DERIVED_RECORD(Toggle, Selectable, isOn_, graphic_, group_)

private:
    friend class ToggleGroup;
    // False when it was so already.
    bool Change(bool isOn);
    void ShowMark();
};

}  // namespace Engine
