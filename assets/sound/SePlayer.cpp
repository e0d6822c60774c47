#include "assets/sound/SePlayer.h"

#include "assets/sound/Players.h"
#include "assets/sound/SoundManager.h"
#include "framework/ui/widgets/WidgetServices.h"

namespace Ivra {

using IVKT::Sound::Category;
using IVKT::Sound::SoundManager;
using IVKT::Sound::SoundPlayback;
using Player = ZLKIT::Audio::Sound::SE::Player;

namespace {

const bool areWidgetsServed = [] {
    IVKT::Scene::UI::WidgetServices::playSound = [](const auto& cue) {
        std::visit([](auto id) { SePlayer::Play(id); }, cue);
    };
    return true;
}();

}  // namespace

SePlayer::Playback SePlayer::Play(Sound::COMMON id) { return Play(SHEET_NAMES[CMN], static_cast<int>(id)); }
SePlayer::Playback SePlayer::Play(Sound::SIM id) { return Play(SHEET_NAMES[SIM], static_cast<int>(id)); }
SePlayer::Playback SePlayer::Play(Sound::BATTLE id, float pitch) {
    return Play(SHEET_NAMES[BTL], static_cast<int>(id), 1, pitch);
}
SePlayer::Playback SePlayer::Play(Sound::BATTLE_SKILL_UNIQUE id, float pitch) {
    return Play(SHEET_NAMES[SKIL_UNI], static_cast<int>(id), 1, pitch);
}
SePlayer::Playback SePlayer::Play(Sound::VOICE_SET id, float pitch) {
    return Play(SHEET_NAMES[VO_SET], static_cast<int>(id), 1, pitch);
}
SePlayer::Playback SePlayer::Play(Sound::VOICE_COMBO id, const std::string& voiceSheetName) {
    return Play(voiceSheetName.empty() ? SHEET_NAMES[VO_CMB] : voiceSheetName, static_cast<int>(id));
}

SePlayer::Playback SePlayer::Play(const std::string& cueSheetName, int id, float volume, float pitch) {
    return std::make_shared<SoundPlayback>(cueSheetName + "_" + std::to_string(id),
                                           GetVolume() > 0 ? Player::Play(cueSheetName, id, volume, pitch) : nullptr);
}

SePlayer::Playback SePlayer::Play(const std::string& cueName, float volume, float pitch) {
    const auto cue = SoundManager::GetCueInfo(cueName);
    return std::make_shared<SoundPlayback>(
        cueName, cue && GetVolume() > 0 ? Player::Play(cue->AcbName, cueName, volume, pitch) : nullptr);
}

void SePlayer::AddCueSheet(const std::string& cueSheetName) {
    if (!initialized || cueSheetName.empty()) return;
    Player::AddCueSheet(cueSheetName, false);
    SoundManager::AddCueInfo(cueSheetName);
}

void SePlayer::RemoveCueSheet(const std::string& cueSheetName) {
    if (!initialized || cueSheetName.empty()) return;
    Player::RemoveCueSheet(cueSheetName);
    // A screen may still hold the sheet; its cues then stay known.
    if (!ZLKIT::Audio::Manager::GetSheet(cueSheetName)) SoundManager::RemoveCueInfo(cueSheetName);
}

void SePlayer::Initialize() {
    if (initialized) RemoveCueSheet(SIM);
    initialized = true;
    AddCueSheet(SIM);
}

void SePlayer::Stop() {
    if (initialized) Player::Stop();
}

float SePlayer::GetVolume() { return SoundManager::GetCategoryVolume(Category::SE); }
float SePlayer::GetDefaultVolume() { return SoundManager::GetCategoryDefaultVolume(Category::SE); }
void SePlayer::SetVolume(float volume, float duration) {
    SoundManager::SetCategoryVolume(Category::SE, volume, duration);
}
void SePlayer::ResetVolume(float duration) { SetVolume(GetDefaultVolume(), duration); }

Engine::Routine SePlayer::TurnDownVolume(float volumeRate, float turnDownDuration, float fadeDuration) {
    SetVolume(volumeRate, fadeDuration);
    co_await Engine::Seconds{turnDownDuration + fadeDuration};
    ResetVolume(fadeDuration);
}

}  // namespace Ivra
