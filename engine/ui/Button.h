/*
 * A selectable that offers pointer clicks as an event and adds no fields of its own to the record.
 */
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Selectable.h"

namespace Engine {

class Button : public Selectable, public PointerClickHandler {
public:
    Event<> onClick;

    void OnPointerClick(PointerEvent& event) override;

    DERIVED_RECORD(Button, Selectable)
};

}  // namespace Engine
