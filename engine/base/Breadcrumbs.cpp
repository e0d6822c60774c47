#include "engine/base/Breadcrumbs.h"

namespace Engine {

namespace {

constexpr size_t kMost = 100;

std::vector<std::string>& Trail() {
    static auto& trail = *new std::vector<std::string>;  // lives on: a program can crash while it ends
    return trail;
}

}  // namespace

void Breadcrumbs::Leave(std::string text) {
    if (Trail().size() == kMost) Trail().erase(Trail().begin());
    Trail().push_back(std::move(text));
}

const std::vector<std::string>& Breadcrumbs::All() { return Trail(); }

}  // namespace Engine
