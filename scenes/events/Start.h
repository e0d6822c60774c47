#pragma once

namespace Ivra::Scenes::Map::EventListDialog {

// Gives the hub its way to the trials. The client calls it once, before the first frame.
void Start();

}  // namespace Ivra::Scenes::Map::EventListDialog
