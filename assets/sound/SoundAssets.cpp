#include "assets/sound/SoundAssets.h"

#include "assets/bundles/Manager.h"
#include "assets/sound/CueSheet.h"

namespace IVKT::Sound {

using ZLKIT::Audio::Sound::CueSheet;

bool SoundAssets::IsStreamingAssets(const std::string& filename) { return CueSheet::IsBuiltin(filename); }

bool SoundAssets::Exists(const std::string& filename) {
    if (filename.empty()) return false;
    return IsStreamingAssets(filename) || ZLKIT::Ab::Manager::Exists(filename);
}

std::string SoundAssets::GetAssetPath(const std::string& filename) {
    if (filename.empty()) return "";
    if (const auto data = ZLKIT::Ab::Manager::GetData(filename)) {
        return ZLKIT::Ab::Manager::Exists(data) ? data->StorageFullPath() : "";
    }
    return IsStreamingAssets(filename) ? CueSheet::BuiltinPath(filename) : "";
}

}  // namespace IVKT::Sound
