#pragma once

#include "engine/base/Value.h"

namespace Ivra::Scenes::Result {

// What the scene "Result" is opened with. All else about the battle lies in the data store.
struct Argument : Engine::Boxed {
    explicit Argument(bool isWin) : isWin_(isWin) {}

    bool isWin_;
};

}  // namespace Ivra::Scenes::Result
