#pragma once

#include <string>

namespace Ivra::Scenes::Map {

// Opens a page of the game's own help: `key` is its title in the text table, and "KEY_text" what it says.
void OpenHelpPage(const std::string& key);

}  // namespace Ivra::Scenes::Map
