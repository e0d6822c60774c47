#pragma once

#include <string>

#include "engine/base/Digest.h"

namespace ZLKIT::Login {

// The digests by which the server knows an account and a password: 32 upper-case hexadecimal digits.
struct Util {
    static std::string GetLoginSecureID(const std::string& account, const std::string& digestSalt) {
        return GetPasswordDigest(account + account + digestSalt);
    }
    static std::string GetPasswordDigest(const std::string& password) {
        return Engine::ToHex(Engine::Md5(password), true);
    }
};

}  // namespace ZLKIT::Login
