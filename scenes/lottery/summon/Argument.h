#pragma once

#include <string>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Gacha::Summon {

// What "Gacha.Summon", the play of a lottery's result, is opened with. The result itself lies in the data store.
struct Argument : Engine::Boxed {
    explicit Argument(std::string returnPlace) : ReturnPlace(std::move(returnPlace)) {}

    std::string ReturnPlace;  // the scene that follows
};

}  // namespace Ivra::Scenes::Gacha::Summon
