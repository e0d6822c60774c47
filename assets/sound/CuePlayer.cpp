/*
 * Starts cues on the mixer and keeps them listed until a later Start finds them done. Player and
 * mixer share each PlayingSound, and its fields carry the orders: a fadeOut below 0 means that no
 * end was asked for, otherwise it is the length of the fade in seconds.
 */
#include "assets/sound/CuePlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"

namespace ZLKIT::Audio {

namespace {

constexpr float kRelease = 0.05f;  // seconds; long enough not to click
constexpr double kAtOnce = 0.08;   // seconds that the ear doesn't tell apart

}  // namespace

std::shared_ptr<PlayingSound> CuePlayer::Start(const Cue& cue, float volume, float pitch) {
    std::erase_if(sounds_, [](const auto& sound) { return sound->isDone.load(); });
    // Has to come before the search below: the older sounds are fading from here on, so none of
    // them can serve for the new cue.
    if (hasFader_) EndAll(fader.fadeOutTime);
    const double now = Engine::Time::UnscaledNow();
    const auto same = std::find_if(sounds_.begin(), sounds_.end(), [&](const auto& sound) {
        // A wave that began 0.03 seconds ago is handed back with its own volume and pitch; after
        // 0.1 seconds a second sound starts.
        return sound->cue.wave == cue.wave && sound->fadeOut < 0 && now - sound->start < kAtOnce;
    });
    if (same != sounds_.end()) return *same;
    auto sound = std::make_shared<PlayingSound>();
    sound->cue = cue;
    sound->category = category_;
    sound->start = now;
    sound->volume = volume;
    sound->speed = SpeedOf(pitch);
    if (hasFader_) {
        sound->delay = fader.fadeInStartOffset;
        sound->fadeIn = fader.fadeInTime;
    }
    sounds_.push_back(sound);
    Mixer::Start(sound);
    return sound;
}

// A fader's time replaces the short release. If that time is 0, the sounds break off even with a
// release.
void CuePlayer::Stop(bool withRelease) { EndAll(!withRelease ? 0 : hasFader_ ? fader.fadeOutTime : kRelease); }

void CuePlayer::EndAll(float seconds) {
    for (const auto& sound : sounds_) {
        // A sound that is fading keeps its pace, so a second Stop doesn't prolong it; only 0 cuts
        // it short.
        if (sound->fadeOut < 0 || seconds == 0) sound->fadeOut = seconds;
        if (seconds == 0) sound->isDone = true;
    }
}

bool CuePlayer::IsPlaying() const {
    return std::any_of(sounds_.begin(), sounds_.end(), [](const auto& sound) { return !sound->isDone; });
}

bool CuePlayer::IsFading() const {
    return std::any_of(sounds_.begin(), sounds_.end(),
                       [](const auto& sound) { return !sound->isDone && sound->fadeOut >= 0; });
}

void CuePlayer::Stop(PlayingSound& sound, bool withRelease) {
    sound.fadeOut = withRelease ? kRelease : 0;
    if (!withRelease) sound.isDone = true;
}

// An octave has 1200 steps: 1200 doubles the speed, -1200 halves it, and 0 gives 1.
float CuePlayer::SpeedOf(float pitch) { return std::exp2(pitch / 1200); }

}  // namespace ZLKIT::Audio
