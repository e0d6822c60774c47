#pragma once

#include <string>

#include "engine/object/Routine.h"

namespace Ivra {

// Plays one piece of music at a time, by the name of its sheet.
class BgmPlayer {
public:
    static constexpr float DEFAULT_FADE_TIME = 0.5f;

    static bool initialized();
    // Empty when no music was started since the last Stop.
    static const std::string& CurrentBgmName() { return currentBgmName; }
    static bool BgmExists(const std::string& bgmName);
    static bool IsPlaying();

    // The music that plays fades out over `duration` seconds, then the new piece begins. Nothing happens when it plays
    // already, or isn't on the device.
    static void Play(const std::string& bgmName, float duration = DEFAULT_FADE_TIME);
    static void Stop(float fadeOutTime = DEFAULT_FADE_TIME);

    static float GetVolume();
    static float GetDefaultVolume();
    static void SetVolume(float volume, float duration = 0.1f);
    static void ResetVolume(float duration = 0.1f);
    // Plays the music at another volume for a while.
    static Engine::Routine TurnDownVolume(float volumeRate, float turnDownDuration, float fadeDuration);

private:
    static inline std::string currentBgmName;
};

}  // namespace Ivra
