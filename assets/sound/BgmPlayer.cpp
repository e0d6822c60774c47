/*
 * Plays music through one static player and remembers the name of the current piece. Play compares
 * with that name, so that a repeated request doesn't begin the music again, and Stop clears it.
 * The volume belongs to the BGM category, not to a piece, and so outlasts a change of music.
 */
#include "assets/sound/BgmPlayer.h"

#include "assets/bundles/Manager.h"
#include "assets/sound/Players.h"
#include "assets/sound/SoundAssets.h"
#include "assets/sound/SoundManager.h"

namespace Ivra {

using IVKT::Sound::Category;
using IVKT::Sound::SoundAssets;
using IVKT::Sound::SoundManager;
using Player = ZLKIT::Audio::Sound::BGM::Player;

bool BgmPlayer::initialized() { return SoundManager::Initialized(); }

bool BgmPlayer::BgmExists(const std::string& bgmName) {
    if (bgmName.empty()) return false;
    const std::string bank = bgmName + ".acb", waves = bgmName + ".awb";
    // The first test looks at the bank alone. Only when it fails must bank and waves both be there
    // as bundles.
    return SoundAssets::IsStreamingAssets(bank) ||
           (ZLKIT::Ab::Manager::Exists(bank) && ZLKIT::Ab::Manager::Exists(waves));
}

bool BgmPlayer::IsPlaying() { return Player::IsPlaying(); }

void BgmPlayer::Play(const std::string& bgmName, float duration) {
    // The name alone would not do: it stays when a piece has ended by itself, and the piece may
    // then be started anew.
    const bool isPlayingIt = bgmName == currentBgmName && IsPlaying();
    if (!initialized() || isPlayingIt || !BgmExists(bgmName)) return;
    const auto playback = Player::Play(bgmName, 0, duration, duration, 0);
    if (!playback->IsValid()) Player::Stop(0);
    currentBgmName = bgmName;
}

void BgmPlayer::Stop(float fadeOutTime) {
    if (!initialized()) return;
    Player::Stop(fadeOutTime);
    currentBgmName.clear();
}

float BgmPlayer::GetVolume() { return SoundManager::GetCategoryVolume(Category::BGM); }
float BgmPlayer::GetDefaultVolume() { return SoundManager::GetCategoryDefaultVolume(Category::BGM); }
void BgmPlayer::SetVolume(float volume, float duration) {
    SoundManager::SetCategoryVolume(Category::BGM, volume, duration);
}
void BgmPlayer::ResetVolume(float duration) { SetVolume(GetDefaultVolume(), duration); }

// The rate is set as the volume itself, not as a share of the present one. The end is the default
// volume, whatever was set before.
Engine::Routine BgmPlayer::TurnDownVolume(float volumeRate, float turnDownDuration, float fadeDuration) {
    SetVolume(volumeRate, fadeDuration);
    // Covers the fade down and the quiet time: 2 and 0.5 seconds make 2.5, after which the rise
    // takes another 0.5.
    co_await Engine::Seconds{turnDownDuration + fadeDuration};
    ResetVolume(fadeDuration);
}

}  // namespace Ivra
