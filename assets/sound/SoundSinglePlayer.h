#pragma once

#include <string>

#include "assets/sound/SoundPlayback.h"

namespace Ivra {

// Lets one effect sound at a time.
class SoundSinglePlayer {
public:
    bool IsPlaying() const { return _playback && _playback->IsValid(); }
    // Does nothing while the last one sounds.
    void Play(const std::string& cueSheet, int cueId, float volume = 1, float pitch = 0);
    // Ends every effect of the game first when the last one still sounds.
    void OverPlay(const std::string& cueSheet, int cueId, float volume = 1, float pitch = 0);

private:
    IVKT::Sound::SoundPlaybackPtr _playback;
};

}  // namespace Ivra
