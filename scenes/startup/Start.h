#pragma once

namespace Ivra::Scenes {

// Connects the screens with the libraries below them. The client calls it once, before the first frame.
void Start();

}  // namespace Ivra::Scenes
