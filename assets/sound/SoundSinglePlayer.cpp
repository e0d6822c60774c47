/*
 * Keeps the playback of the last effect it started, whose validity decides whether Play() drops a
 * new request and whether OverPlay() stops effects first.
 */
#include "assets/sound/SoundSinglePlayer.h"

#include "assets/sound/SePlayer.h"

namespace Ivra {

void SoundSinglePlayer::Play(const std::string& cueSheet, int cueId, float volume, float pitch) {
    if (!IsPlaying()) _playback = SePlayer::Play(cueSheet, cueId, volume, pitch);
}

void SoundSinglePlayer::OverPlay(const std::string& cueSheet, int cueId, float volume, float pitch) {
    if (IsPlaying()) SePlayer::Stop();
    _playback = SePlayer::Play(cueSheet, cueId, volume, pitch);
}

}  // namespace Ivra
