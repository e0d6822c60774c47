#pragma once

#include <array>
#include <string>

#include "assets/sound/SoundCues.h"
#include "assets/sound/SoundPlayback.h"
#include "engine/object/Routine.h"

namespace Ivra {

// Plays sound effects. Every Play returns a playback, which holds no sound when the effects are switched off or the
// sheet isn't there.
class SePlayer {
public:
    using Playback = IVKT::Sound::SoundPlaybackPtr;

    // Numbers of the sheets in SHEET_NAMES.
    static constexpr int CMN = 0, SIM = 1, BTL = 2, VO_READ = 3, VO_SET = 4, VO_CMB = 5, SKIL_UNI = 6;
    static inline const std::array<std::string, 7> SHEET_NAMES{
        "common", "sim", "battle", "voice_read", "voice_set", "voice_combo", "battle_skill_unique"};

    static Playback Play(Sound::COMMON id);
    static Playback Play(Sound::SIM id);
    static Playback Play(Sound::BATTLE id, float pitch = 0);
    static Playback Play(Sound::BATTLE_SKILL_UNIQUE id, float pitch = 0);
    static Playback Play(Sound::VOICE_SET id, float pitch = 0);
    // From the sheet "voice_combo" unless another one is named.
    static Playback Play(Sound::VOICE_COMBO id, const std::string& voiceSheetName = "");
    static Playback Play(const std::string& cueSheetName, int id, float volume = 1, float pitch = 0);
    // By the cue's name, from whichever sheet has it.
    static Playback Play(const std::string& cueName, float volume = 1, float pitch = 0);

    static void AddCueSheet(int seetNo) { AddCueSheet(SHEET_NAMES.at(static_cast<size_t>(seetNo))); }
    static void AddCueSheet(const std::string& cueSheetName);
    static void RemoveCueSheet(int seetNo) { RemoveCueSheet(SHEET_NAMES.at(static_cast<size_t>(seetNo))); }
    static void RemoveCueSheet(const std::string& cueSheetName);
    static void Initialize();
    // Ends every effect.
    static void Stop();

    static float GetVolume();
    static float GetDefaultVolume();
    static void SetVolume(float volume, float duration = 0);
    static void ResetVolume(float duration = 0);
    // Plays effects at another volume for a while.
    static Engine::Routine TurnDownVolume(float volumeRate, float turnDownDuration, float fadeDuration);

private:
    static inline bool initialized = false;
};

}  // namespace Ivra
