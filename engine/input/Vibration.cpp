/*
 * Opens the first haptic device at the first call to Vibrate and plays a rumble on it at full
 * strength.
 */
#include "engine/input/Vibration.h"

#include <cstdint>

#include <SDL.h>

namespace Engine {

namespace {

SDL_Haptic* Open() {
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0 || SDL_NumHaptics() < 1) return nullptr;
    SDL_Haptic* const device = SDL_HapticOpen(0);
    return device && SDL_HapticRumbleInit(device) == 0 ? device : nullptr;
}

}  // namespace

void Vibrate() {
    constexpr uint32_t kMilliseconds = 400;
    // A failed opening is remembered as well, and is not tried again.
    static SDL_Haptic* const device = Open();
    if (device) SDL_HapticRumblePlay(device, 1, kMilliseconds);
}

}  // namespace Engine
