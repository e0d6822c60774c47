#pragma once

namespace Ivra::Scenes::Map {

// Gives the hub its way to the map. The client calls it once, before the first frame.
void Start();

}  // namespace Ivra::Scenes::Map
