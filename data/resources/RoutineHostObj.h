#pragma once

#include "engine/object/Component.h"

namespace Ivra::Util {

// Runs the routines of code that has no object of its own.
class RoutineHostObj : public Engine::Component {
public:
    // Made at the first use, and anew when it was destroyed.
    static RoutineHostObj* GetRoutineHost();

private:
    static inline Engine::Ref<RoutineHostObj> instance;
};

}  // namespace Ivra::Util
