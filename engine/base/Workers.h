#pragma once

#include <functional>

namespace Engine {

// Threads beside the main one, for short work that nobody should have to wait for, such as reading a picture. What
// comes first is begun first. What is still waiting when the program ends is left undone.
class Workers {
public:
    static void Do(std::function<void()> work);
};

}  // namespace Engine
