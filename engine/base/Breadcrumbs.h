#pragma once

#include <string>
#include <vector>

namespace Engine {

// The last things that the player did, kept for the next crash report.
class Breadcrumbs {
public:
    static void Leave(std::string text);
    // The newest last; at most 100.
    static const std::vector<std::string>& All();
};

}  // namespace Engine
