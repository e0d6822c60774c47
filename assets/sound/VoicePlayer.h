#pragma once

#include <string>

#include "assets/sound/SoundPlayback.h"

namespace Ivra {

// Plays voices, when the player has chosen to download them.
class VoicePlayer {
public:
    using Playback = IVKT::Sound::SoundPlaybackPtr;

    static bool initialized();
    static bool IsDownloaded();
    static bool VoiceExists(const std::string& voiceName);

    static Playback Play(const std::string& cueSheetName, int cueId, float volume = 1, float pitch = 0);
    // By the cue's name, from whichever sheet has it.
    static Playback Play(const std::string& cueName, float volume = 1, float pitch = 0);
    static void Stop();
    static bool IsPlaying();
    // How loud the voices are at this moment; mouths move with it.
    static float GetRms();

    static float GetVolume();
    static float GetDefaultVolume();
    static void SetVolume(float volume, float duration = 0);
    static void ResetVolume(float duration = 0);
};

}  // namespace Ivra
