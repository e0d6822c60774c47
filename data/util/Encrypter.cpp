#include "data/util/Encrypter.h"

#include "data/util/StoredPrefs.h"
#include "engine/base/Digest.h"
#include "engine/base/Utf.h"

namespace Ivra::Util {

namespace {

constexpr const char* SALT = "Ori7Koto3Ba9Kami";  // stored data can be read only as long as it stays the same
constexpr int kRounds = 1000;
constexpr size_t kKeyLength = 32, kIvLength = 16;

}  // namespace

Encrypter::Encrypter(std::string_view pass, std::string_view version) {
    const std::string stream =
        Engine::Pbkdf2Sha1(pass, std::string(SALT).append(version), kRounds, kKeyLength + kIvLength);
    key_ = stream.substr(0, kKeyLength);
    iv_ = stream.substr(kKeyLength);
}

std::string Encrypter::Encrypt(std::string_view src) const {
    return src.empty() ? "" : Engine::ToBase64(Engine::EncryptAes256Cbc(key_, iv_, src));
}

std::string Encrypter::Decrypt(std::string_view src) const {
    if (src.empty()) return "";
    const auto encrypted = Engine::FromBase64(src);
    const auto plain = encrypted ? Engine::DecryptAes256Cbc(key_, iv_, *encrypted) : std::nullopt;
    // One wrong key in 256 passes the check of the padding, but what it gives is no text.
    if (plain && Engine::IsValidUtf8(*plain)) return *plain;
    StoredPrefsUtils::ReportDamaged("an encrypted text");
    return "";
}

}  // namespace Ivra::Util
