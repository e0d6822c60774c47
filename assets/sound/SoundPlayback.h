#pragma once

#include <memory>
#include <string>

#include "assets/sound/Playback.h"

namespace IVKT::Sound {

// What the game's players return for a started sound. It may hold none: then it answers, and does nothing.
class SoundPlayback {
public:
    using Playback = ZLKIT::Audio::Sound::Playback;

    SoundPlayback(std::string name, std::shared_ptr<Playback> playback)
        : Name(std::move(name)), _playback(std::move(playback)) {}

    std::string Name;  // "common_3", or the cue's name when it was started by that

    bool IsValid() const { return _playback && _playback->IsValid(); }
    bool IsOneWith(const SoundPlayback& other) const {
        return _playback && other._playback && _playback->IsOneWith(*other._playback);
    }
    void Stop(bool isForce = false) {
        if (_playback) _playback->Stop(isForce);
    }
    float GetVolume() const { return _playback ? _playback->GetVolume() : 0; }
    float GetPitch() const { return _playback ? _playback->GetPitch() : 0; }
    void SetVolume(float volume) {
        if (_playback) _playback->SetVolume(volume);
    }
    void SetPitch(float pitch) {
        if (_playback) _playback->SetPitch(pitch);
    }

private:
    std::shared_ptr<Playback> _playback;
};
using SoundPlaybackPtr = std::shared_ptr<SoundPlayback>;

}  // namespace IVKT::Sound
