#pragma once

#include <string>

namespace IVKT::Sound {

// Where a sound file lies: delivered with the client, or in a downloaded bundle.
class SoundAssets {
public:
    static bool IsStreamingAssets(const std::string& filename);
    static bool Exists(const std::string& filename);
    // Empty when the file isn't on the device. A bundle of the name wins over what was delivered, even while it is
    // missing.
    static std::string GetAssetPath(const std::string& filename);
};

}  // namespace IVKT::Sound
