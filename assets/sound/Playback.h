#pragma once

#include <memory>
#include <string>

#include "assets/sound/CuePlayer.h"

namespace ZLKIT::Audio::Sound {

enum class SoundType { BGM, SE, VOICE };

// One started sound: it can be stopped, and its volume and pitch changed while it plays.
class Playback {
public:
    // Holds no sound when the category's player, the bank or the cue is missing.
    static std::shared_ptr<Playback> Create(SoundType type, const Bank* acb, int cueId, float volume, float pitch);
    static std::shared_ptr<Playback> Create(SoundType type, const Bank* acb, const std::string& cueName, float volume,
                                            float pitch);

    bool IsValid() const { return _playback && !_playback->isDone; }
    // One wave serves for both.
    bool IsOneWith(const Playback& other) const { return _playback == other._playback; }
    // At once when forced, else with the cue's release.
    void Stop(bool isForce);

    float GetVolume() const { return _volume; }
    float GetPitch() const { return _pitch; }
    void SetVolume(float volume);
    void SetPitch(float pitch);
    // Applies the category's master volume anew.
    void UpdateParameters();

private:
    static std::shared_ptr<Playback> Start(SoundType type, const Cue* cue, float volume, float pitch);

    SoundType _type{};
    std::shared_ptr<PlayingSound> _playback;
    float _volume = 1;
    float _pitch = 0;
};

// Finds the player of a category.
class Manager {
public:
    static CuePlayer* GetPlayer(SoundType type);
    static float GetMasterVolume(SoundType type);
};

}  // namespace ZLKIT::Audio::Sound
