#pragma once

#include <vector>

#include "engine/object/Component.h"

namespace Engine {

class Toggle;

// Toggles of which one is chosen: switching one on switches the others off.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;  // a tap on the chosen one switches it off
    RECORD(ToggleGroup, allowsNone)

    // Those that are active, in the order in which they joined.
    std::vector<Toggle*> Toggles() const;
    Toggle* Chosen() const;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles_;
};

}  // namespace Engine
