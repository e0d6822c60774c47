#pragma once

#include <climits>
#include <string>

#include "engine/object/Component.h"

namespace ZLKIT::GUI {

// The band of sorting orders in which a view is drawn; later bands lie above earlier ones.
NAMED_ENUM(Layer, None, BG, UI, Overlay, System, Debug)

// The label that the UI factory puts on the top object of every view it makes. It does no work of its own.
class Group : public Engine::Component {
public:
    std::string label;
    const void* owner = nullptr;  // see Manager::AddOwner
    Layer layer = Layer::None;
    int order = INT_MIN;

protected:
    void OnCreate() override { SetEnabled(false); }
    void OnDestroy() override;
};

}  // namespace ZLKIT::GUI
