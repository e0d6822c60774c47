/*
 * Passes the calls of animation events on to SePlayer. The number of an event is cast to the cue
 * type of one sheet, so the method that the event names chooses the sheet, and the number the cue
 * in it.
 */
#include "assets/sound/AnimSoundPlayer.h"

#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(AnimSoundPlayer)
REGISTER_COMPONENT(AnimSoundPlayerEx)

using Ivra::SePlayer;
namespace Cues = Ivra::Sound;

void AnimSoundPlayer::PlayCommonSE(int32_t QueName) { SePlayer::Play(static_cast<Cues::COMMON>(QueName)); }
void AnimSoundPlayer::PlaySimSE(int32_t QueName) { SePlayer::Play(static_cast<Cues::SIM>(QueName)); }
void AnimSoundPlayer::PlayBATTLESE(int32_t QueName) { SePlayer::Play(static_cast<Cues::BATTLE>(QueName)); }
void AnimSoundPlayer::PlayUNIQUESKILLSE(int32_t QueName) {
    SePlayer::Play(static_cast<Cues::BATTLE_SKILL_UNIQUE>(QueName));
}

void AnimSoundPlayerEx::PlaySE(const std::string& queName) { SePlayer::Play(queName); }
void AnimSoundPlayerEx::StopSE() { SePlayer::Stop(); }
