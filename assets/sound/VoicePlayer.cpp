/*
 * Passes voice requests on to the sound library's voice player, and stays silent when a voice
 * cannot be had. Both Play() calls return a SoundPlayback in any case, an empty one when the sheet
 * or the cue is not found, so callers need no null check. Volumes belong to the VOICE category in
 * SoundManager and are not kept here.
 */
#include "assets/sound/VoicePlayer.h"

#include "assets/sound/Players.h"
#include "assets/sound/SoundAssets.h"
#include "assets/sound/SoundManager.h"
#include "engine/base/Settings.h"

namespace Ivra {

using IVKT::Sound::Category;
using IVKT::Sound::SoundAssets;
using IVKT::Sound::SoundManager;
using IVKT::Sound::SoundPlayback;
using Player = ZLKIT::Audio::Sound::Voice::Player;

bool VoicePlayer::initialized() { return SoundManager::Initialized(); }
// Counts as downloaded until the setting is stored as 0.
bool VoicePlayer::IsDownloaded() { return Engine::Settings::GetInt("FLG_VOICE_DOWNLOADED", 1) != 0; }

bool VoicePlayer::VoiceExists(const std::string& voiceName) {
    if (voiceName.empty()) return false;
    const std::string bank = voiceName + ".acb";
    // Voices among the streaming assets are there without a download; others need both the setting
    // and the file.
    return SoundAssets::IsStreamingAssets(bank) || (IsDownloaded() && SoundAssets::Exists(bank));
}

VoicePlayer::Playback VoicePlayer::Play(const std::string& cueSheetName, int cueId, float volume, float pitch) {
    return std::make_shared<SoundPlayback>(
        cueSheetName + "_" + std::to_string(cueId),
        VoiceExists(cueSheetName) ? Player::Play(cueSheetName, cueId, volume, pitch) : nullptr);
}

VoicePlayer::Playback VoicePlayer::Play(const std::string& cueName, float volume, float pitch) {
    // Finds only cues whose sheet has been registered with AddCueInfo().
    const auto cue = SoundManager::GetCueInfo(cueName);
    return std::make_shared<SoundPlayback>(cueName, cue ? Player::Play(cue->AcbName, cueName, volume, pitch) : nullptr);
}

void VoicePlayer::Stop() {
    if (initialized()) Player::Stop();
}
bool VoicePlayer::IsPlaying() { return initialized() && Player::IsPlaying(); }
// The library is asked only after setup; before that the voices count as silent.
float VoicePlayer::GetRms() { return initialized() ? Player::GetRms() : 0; }

float VoicePlayer::GetVolume() { return SoundManager::GetCategoryVolume(Category::VOICE); }
float VoicePlayer::GetDefaultVolume() { return SoundManager::GetCategoryDefaultVolume(Category::VOICE); }
void VoicePlayer::SetVolume(float volume, float duration) {
    SoundManager::SetCategoryVolume(Category::VOICE, volume, duration);
}
void VoicePlayer::ResetVolume(float duration) { SetVolume(GetDefaultVolume(), duration); }

}  // namespace Ivra
