#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/sound/CueSheet.h"
#include "assets/sound/Playback.h"

namespace ZLKIT::Audio::Sound {

// What the three players share: the sounds that they started, and the volume that the player of the game has chosen.
template <Mixer::Category category>
class CategoryPlayer {
public:
    static void Initialize() {
        if (!_player) _player.emplace(category);
    }
    static CuePlayer* GetPlayer() { return _player ? &*_player : nullptr; }
    static void Update() {
        std::erase_if(_playbacks, [](const auto& playback) { return !playback->IsValid(); });
    }

    static float GetMasterVolume() { return _masterVolume; }
    // Sounds that already play change at once.
    static void SetMasterVolume(float volume) {
        if (volume == _masterVolume) return;
        _masterVolume = volume;
        for (const auto& playback : _playbacks) playback->UpdateParameters();
    }

protected:
    static std::shared_ptr<Playback> Keep(std::shared_ptr<Playback> playback) {
        _playbacks.push_back(playback);
        return playback;
    }
    // Plays a cue, by id or by name, of a registered sheet. Nothing when there is no such sheet.
    template <class CueKey>
    static std::shared_ptr<Playback> PlayFrom(SoundType type, const std::string& cueSheetName, const CueKey& cue,
                                              float volume, float pitch) {
        const auto sheet = _player ? Audio::Manager::GetSheet(cueSheetName) : nullptr;
        return sheet ? Keep(Playback::Create(type, sheet->bank.get(), cue, volume, pitch)) : nullptr;
    }

    static inline std::optional<CuePlayer> _player;
    static inline std::vector<std::shared_ptr<Playback>> _playbacks;
    static inline float _masterVolume = 1;
};

namespace BGM {

// Music: one piece at a time, which fades into the next. It keeps the sheet of a piece until that has faded out.
class Player : public CategoryPlayer<Mixer::Music> {
public:
    static void Initialize();
    static void Update();
    static bool IsPlaying() { return _player && _player->IsPlaying(); }
    // Times in seconds. The new piece begins after the offset when another one plays, else at once.
    static std::shared_ptr<Playback> Play(const std::string& name, int cueId, float fadeOutTime,
                                          float fadeInStartOffset, float fadeInTime);
    static void Stop(float fadeOutTime);
    static void Clear();

    static void AddCueSheet(std::shared_ptr<CueSheet> cueSheet);
    static void ClearCueSheet();

private:
    static void UpdateCueSheet();

    static inline std::shared_ptr<CueSheet> _currCueSheet, _prevCueSheet;
    static inline bool _removeCheck = false;  // waits for the end of the fade to release the previous sheet
    static inline bool _fadingCheck = false;  // that fade has begun
};

}  // namespace BGM

namespace SE {

// Effects: any number at once, from sheets that were added before.
class Player : public CategoryPlayer<Mixer::Effects> {
public:
    static std::shared_ptr<Playback> Play(const std::string& cueSheetName, int cueId, float volume, float pitch);
    static std::shared_ptr<Playback> Play(const std::string& cueSheetName, const std::string& cueName, float volume,
                                          float pitch);
    static void Stop();
    static void Clear();

    static void AddCueSheet(const std::string& cueSheetName, bool isUseAwb);
    static void RemoveCueSheet(const std::string& cueSheetName);

private:
    static inline std::vector<std::shared_ptr<CueSheet>> _cueSheets;
};

}  // namespace SE

namespace Voice {

// Voices, and how loud they are: mouths move with them.
class Player : public CategoryPlayer<Mixer::Voices> {
public:
    static std::shared_ptr<Playback> Play(const std::string& cueSheetName, int cueId, float volume, float pitch);
    static std::shared_ptr<Playback> Play(const std::string& cueSheetName, const std::string& cueName, float volume,
                                          float pitch);
    static void Stop();
    static void Clear();
    static bool IsPlaying();
    static float GetRms() { return IsPlaying() ? Mixer::Level(Mixer::Voices) : 0; }
};

}  // namespace Voice

}  // namespace ZLKIT::Audio::Sound
