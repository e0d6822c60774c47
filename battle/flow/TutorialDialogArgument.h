#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Tutorial::Dialog {

// What the scene "Tutorial.Dialog" is opened with: the page of a lesson, and whom to tell that the player has closed
// it.
struct Argument : Engine::Boxed {
    int32_t tutorial_id = 0;
    int32_t step_id = 0;
    bool isIngameTutorial = false;
    bool isComplete = false;  // the lesson counts as seen
    std::function<void(int32_t)> closed;
    std::string nextScene;  // where closing it leads, if not back
    Engine::Value nextSceneArg;
};

}  // namespace Ivra::Scenes::Tutorial::Dialog
