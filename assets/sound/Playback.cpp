#include "assets/sound/Playback.h"

#include "assets/sound/Players.h"

namespace ZLKIT::Audio::Sound {

std::shared_ptr<Playback> Playback::Create(SoundType type, const Bank* acb, int cueId, float volume, float pitch) {
    return Start(type, acb ? acb->Find(cueId) : nullptr, volume, pitch);
}

std::shared_ptr<Playback> Playback::Create(SoundType type, const Bank* acb, const std::string& cueName, float volume,
                                           float pitch) {
    return Start(type, acb ? acb->Find(cueName) : nullptr, volume, pitch);
}

std::shared_ptr<Playback> Playback::Start(SoundType type, const Cue* cue, float volume, float pitch) {
    auto playback = std::make_shared<Playback>();
    playback->_type = type;
    playback->_volume = volume;
    playback->_pitch = pitch;
    CuePlayer* player = Manager::GetPlayer(type);
    if (player && cue) playback->_playback = player->Start(*cue, Manager::GetMasterVolume(type) * volume, pitch);
    return playback;
}

void Playback::Stop(bool isForce) {
    if (_playback) CuePlayer::Stop(*_playback, !isForce);
}

void Playback::SetVolume(float volume) {
    if (volume == _volume) return;
    _volume = volume;
    UpdateParameters();
}

void Playback::SetPitch(float pitch) {
    if (pitch == _pitch) return;
    _pitch = pitch;
    UpdateParameters();
}

void Playback::UpdateParameters() {
    if (!_playback) return;
    _playback->volume = Manager::GetMasterVolume(_type) * _volume;
    _playback->speed = CuePlayer::SpeedOf(_pitch);
}

CuePlayer* Manager::GetPlayer(SoundType type) {
    switch (type) {
        case SoundType::BGM:
            return BGM::Player::GetPlayer();
        case SoundType::SE:
            return SE::Player::GetPlayer();
        case SoundType::VOICE:
            return Voice::Player::GetPlayer();
    }
    return nullptr;
}

float Manager::GetMasterVolume(SoundType type) {
    switch (type) {
        case SoundType::BGM:
            return BGM::Player::GetMasterVolume();
        case SoundType::SE:
            return SE::Player::GetMasterVolume();
        case SoundType::VOICE:
            return Voice::Player::GetMasterVolume();
    }
    return 1;
}

}  // namespace ZLKIT::Audio::Sound
