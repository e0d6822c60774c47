#pragma once

#include <optional>
#include <string>

#include "engine/object/SceneObject.h"

namespace IVKT::Sound {

enum class Category { BGM, SE, VOICE };

// Sets all sound up, once, and steps it once per frame. What is heard is the sound's own volume, times the master
// volume that the player has chosen, times the volume of the category, which the game fades and ducks.
class SoundManager {
public:
    static constexpr const char* SOUND_SETTINGS_PATH = "SoundSettings";

    struct CueInfo {
        std::string CueName;
        std::string AcbName;  // the sheet that has the cue
    };

    static void Initialize();
    static bool Initialized() { return _initialized; }
    static Engine::SceneObject* RootObject();
    static void Update();
    // Ends every sound and takes all sheets away but the resident ones.
    static void Cleanup();

    // Makes the cues of a registered sheet known by name. The first sheet keeps a name that several have.
    static void AddCueInfo(const std::string& cueSheetName);
    static void RemoveCueInfo(const std::string& cueSheetName);
    static std::optional<CueInfo> GetCueInfo(const std::string& cueName);

    static float GetCategoryDefaultVolume(Category category);
    static float GetCategoryVolume(Category category);
    // The volume, 0 to 1, is reached after `fadeTime` seconds of game time.
    static void SetCategoryVolume(Category category, float volume, float fadeTime);
    static void UpdateCategory();

    // The volumes that the player has chosen; they are stored.
    struct Bgm {
        static float GetMasterVolume();
        static void SetMasterVolume(float volume);
    };
    struct Se {
        static float GetMasterVolume();
        static void SetMasterVolume(float volume);
    };
    struct Voice {
        static float GetMasterVolume();
        static void SetMasterVolume(float volume);
    };

private:
    static inline bool _initialized = false;
};

}  // namespace IVKT::Sound
