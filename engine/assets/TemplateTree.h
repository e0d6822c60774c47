#pragma once

#include <nlohmann/json.hpp>

#include "engine/assets/Template.h"

namespace Engine {

// A template's JSON.
struct Template::Tree {
    using Json = nlohmann::ordered_json;

    explicit Tree(Json json, bool isAutomatic = false) : json(std::move(json)), isAutomatic(isAutomatic) {}

    Json json;
    bool isAutomatic;  // nobody has written it

    // With the templates that its objects begin as put in their places. Done once, at the first use.
    const Json& Whole(const std::string& path);

private:
    void Fill(Json& object, const std::string& path);

    enum class State { Raw, BeingFilled, Whole } state_ = State::Raw;
};

}  // namespace Engine
