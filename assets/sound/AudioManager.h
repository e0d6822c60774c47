#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "assets/sound/Bank.h"
#include "engine/object/SceneObject.h"

namespace ZLKIT::Audio {

// A cue sheet that can be played. Whoever registered it gives it back once.
struct Sheet {
    std::string name;
    std::shared_ptr<const Bank> bank;
    int holders = 0;
};

// Starts the sound system and knows the cue sheets that can be played.
class Manager {
public:
    struct Config {
        std::string audio_acfFile;
        std::string audio_dspBusSetting;
        std::string decrypter_key;
        std::string decrypter_authenticationFile;
    };

    // Opens the sound device when the game has a window. Once only.
    static void Initialize(const Config& config);
    static bool IsInitialized() { return _initialized; }
    // Carries the sound system in the scene.
    static inline Engine::Ref<Engine::SceneObject> RootObject;
    // Bytes that the registered sheets take; 0 before the start.
    static uint32_t GetMemoryUsage();

    // A sheet that is registered already gets one more holder, and the new bank is dropped. Nothing without a bank.
    static std::shared_ptr<Sheet> AddSheet(const std::string& name, std::shared_ptr<const Bank> bank);
    static void ReleaseSheet(const std::shared_ptr<Sheet>& sheet);
    // Takes the sheet away from all its holders; what they release later no longer matters.
    static void RemoveSheet(const std::string& name);
    static std::shared_ptr<Sheet> GetSheet(const std::string& name);

private:
    static inline bool _initialized = false;
};

}  // namespace ZLKIT::Audio
