#pragma once

#include <string>
#include <string_view>

#include "data/util/BuildTime.h"

namespace Ivra::Util {

// Keeps the data of a running battle from being read and changed on the device. The pass phrase comes from the server,
// and each version of the client derives a key of its own from it: what an older one stored is read with that one's
// version, which lies beside it (PrefsManager::BattleResume).
class Encrypter {
public:
    explicit Encrypter(std::string_view pass, std::string_view version = BuildTime::BUILD_VERSION);

    // Base64; empty for an empty text.
    std::string Encrypt(std::string_view src) const;
    // Empty when `src` is damaged or was encrypted with another key.
    std::string Decrypt(std::string_view src) const;

private:
    std::string key_;
    std::string iv_;
};

}  // namespace Ivra::Util
