#pragma once

namespace Ivra::Scenes::Connection {

// Gives the libraries and screens around the hub its loading display and the tutorials. The client calls it once,
// before the first frame.
void Start();

}  // namespace Ivra::Scenes::Connection
