#pragma once

#include <nlohmann/json.hpp>

#include "engine/assets/Template.h"

namespace Engine {

// A template's JSON.
struct Template::Tree {
    using Json = nlohmann::ordered_json;

    Json json;
    bool isAutomatic = false;  // nobody has written it

    // With the templates that its objects begin as put in their places. Done once, at the first use.
    const Json& Whole(const std::string& path);

private:
    bool isWhole_ = false;
};

}  // namespace Engine
