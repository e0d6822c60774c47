#pragma once

#include <memory>
#include <vector>

#include "assets/sound/Mixer.h"

namespace ZLKIT::Audio {

// Plays cues of one category, several at once. With a fader, a new cue takes the place of those that sound.
class CuePlayer {
public:
    explicit CuePlayer(Mixer::Category category) : category_(category) {}

    // Seconds; they hold from the next start or stop on.
    struct Fader {
        float fadeOutTime = 0;
        float fadeInStartOffset = 0;
        float fadeInTime = 0;
    };
    void AttachFader() { hasFader_ = true; }
    Fader fader;

    // `pitch` in hundredths of a semitone. Equal waves that begin together would add up to a bang, so a wave that has
    // just begun serves for the new cue, too.
    std::shared_ptr<PlayingSound> Start(const Cue& cue, float volume, float pitch);
    // With its release a sound fades quickly instead of breaking off; with a fader, over the fade-out time.
    void Stop(bool withRelease = true);

    bool IsPlaying() const;
    bool IsFading() const;

    static void Stop(PlayingSound& sound, bool withRelease);
    static float SpeedOf(float pitch);

private:
    void EndAll(float seconds);

    const Mixer::Category category_;
    bool hasFader_ = false;
    std::vector<std::shared_ptr<PlayingSound>> sounds_;
};

}  // namespace ZLKIT::Audio
