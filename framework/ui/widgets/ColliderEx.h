#pragma once

#include "engine/object/Component.h"

namespace ZLKIT::GUI {

// Lets a widget take touches in another area than the one that it fills: larger, moved or turned.
class ColliderEx : public Engine::Component {
public:
    Engine::Vector2 Scale{1, 1};
    Engine::Vector2 Offset;  // from the widget's middle
    float Rotate = 0;        // degrees
    RECORD(ColliderEx, Scale, Offset, Rotate)

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Engine::Ref<Engine::Transform> rtrsCollider;  // a child that takes the touches
};

// The same for a scrollbar, which hears the fingers on the child as if they were on itself.
class ColliderExForScrollbar : public ColliderEx {
public:
    DERIVED_RECORD(ColliderExForScrollbar, ColliderEx)
};

}  // namespace ZLKIT::GUI
