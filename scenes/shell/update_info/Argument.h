#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"

namespace Ivra::Scenes::Map::UpdateInfoDialog {

// What the scene "Map.UpdateInfoDialog" is opened with: what is new in this version of the client, and a page that
// tells more.
struct Argument : Engine::Boxed {
    std::string message;
    std::string url;
    std::function<void()> callbackCloseDialog;
};

}  // namespace Ivra::Scenes::Map::UpdateInfoDialog
