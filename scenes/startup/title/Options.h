#pragma once

namespace Ivra::Scenes::Title {

// Takes the player's options from the device's settings into the context, where the game looks for them.
void LoadOptions();

}  // namespace Ivra::Scenes::Title
