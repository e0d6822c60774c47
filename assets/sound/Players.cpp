#include "assets/sound/Players.h"

#include <algorithm>
#include <utility>

namespace ZLKIT::Audio::Sound {

namespace {

void Release(std::shared_ptr<CueSheet>& sheet) {
    if (const auto released = std::exchange(sheet, nullptr)) released->Release();
}

}  // namespace

namespace BGM {

void Player::Initialize() {
    CategoryPlayer::Initialize();
    _player->AttachFader();
}

void Player::Update() {
    CategoryPlayer::Update();
    UpdateCueSheet();
}

std::shared_ptr<Playback> Player::Play(const std::string& name, int cueId, float fadeOutTime, float fadeInStartOffset,
                                       float fadeInTime) {
    if (_player) _player->fader = {fadeOutTime, IsPlaying() ? fadeInStartOffset : 0, fadeInTime};
    const auto sheet = CueSheet::Load(name, true);
    AddCueSheet(sheet);
    return Keep(Playback::Create(SoundType::BGM, sheet->GetAcb().get(), cueId, 1, 0));
}

void Player::Stop(float fadeOutTime) {
    if (_player) {
        _player->fader.fadeOutTime = fadeOutTime;
        _player->Stop();
    }
    AddCueSheet(nullptr);
}

void Player::Clear() {
    if (!_player) return;
    _player->Stop(false);
    ClearCueSheet();
}

void Player::AddCueSheet(std::shared_ptr<CueSheet> cueSheet) {
    Release(_prevCueSheet);
    _prevCueSheet = std::exchange(_currCueSheet, std::move(cueSheet));
    _removeCheck = _prevCueSheet != nullptr;
    _fadingCheck = false;
}

void Player::UpdateCueSheet() {
    if (!_removeCheck) return;
    const bool isFading = _player->IsFading();
    if (_fadingCheck && !isFading) {
        Release(_prevCueSheet);
        _removeCheck = false;
    }
    _fadingCheck = _fadingCheck || isFading;
}

void Player::ClearCueSheet() {
    Release(_currCueSheet);
    Release(_prevCueSheet);
    _removeCheck = _fadingCheck = false;
}

}  // namespace BGM

namespace SE {

std::shared_ptr<Playback> Player::Play(const std::string& cueSheetName, int cueId, float volume, float pitch) {
    return cueId < 0 ? nullptr : PlayFrom(SoundType::SE, cueSheetName, cueId, volume, pitch);
}

std::shared_ptr<Playback> Player::Play(const std::string& cueSheetName, const std::string& cueName, float volume,
                                       float pitch) {
    return cueName.empty() ? nullptr : PlayFrom(SoundType::SE, cueSheetName, cueName, volume, pitch);
}

void Player::Stop() {
    if (_player) _player->Stop();
}

void Player::Clear() {
    if (!_player) return;
    _player->Stop(false);
    for (auto& sheet : std::exchange(_cueSheets, {})) sheet->Dispose();
}

void Player::AddCueSheet(const std::string& cueSheetName, bool isUseAwb) {
    _cueSheets.push_back(CueSheet::Load(cueSheetName, isUseAwb));
}

void Player::RemoveCueSheet(const std::string& cueSheetName) {
    const auto found = std::find_if(_cueSheets.begin(), _cueSheets.end(),
                                    [&](const auto& sheet) { return sheet->GetName() == cueSheetName; });
    if (found == _cueSheets.end()) return;
    const auto sheet = *found;
    _cueSheets.erase(found);
    sheet->Dispose();
}

}  // namespace SE

namespace Voice {

std::shared_ptr<Playback> Player::Play(const std::string& cueSheetName, int cueId, float volume, float pitch) {
    return cueId < 0 ? nullptr : PlayFrom(SoundType::VOICE, cueSheetName, cueId, volume, pitch);
}

std::shared_ptr<Playback> Player::Play(const std::string& cueSheetName, const std::string& cueName, float volume,
                                       float pitch) {
    return cueName.empty() ? nullptr : PlayFrom(SoundType::VOICE, cueSheetName, cueName, volume, pitch);
}

void Player::Stop() {
    if (_player) _player->Stop();
}

void Player::Clear() {
    if (_player) _player->Stop(false);
}

bool Player::IsPlaying() {
    return std::any_of(_playbacks.begin(), _playbacks.end(), [](const auto& playback) { return playback->IsValid(); });
}

}  // namespace Voice

}  // namespace ZLKIT::Audio::Sound
