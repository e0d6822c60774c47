#pragma once

namespace Engine {

// Shakes the device for a moment. Phones can; on a desktop nothing happens.
void Vibrate();

}  // namespace Engine
