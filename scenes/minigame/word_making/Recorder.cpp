/*
 * Turns a result into an encrypted file and back. Saving goes from JSON through a checksum line
 * and gzip to AES; loading takes the same steps backwards and gives nothing as soon as one fails.
 * A change to one side needs the same change on the other, or files already written are no longer
 * read.
 */
#include "scenes/minigame/word_making/Recorder.h"

#include <algorithm>
#include <set>

#include "data/context/Context.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

namespace {

// The client's own secret makes the keys, so that there is one less to keep.
std::string KeyOf(const char* purpose) {
    // The hex digest has 32 characters; 16 of them are the 16 bytes that an AES-128 key or a CBC
    // start block takes.
    return Engine::ToHex(Engine::Md5(purpose + Util::Context::Instance()->secureSalt)).substr(0, 16);
}
std::string AesKey() { return KeyOf("word making key"); }
std::string AesIv() { return KeyOf("word making start"); }

}  // namespace

SerializableDictionary::SerializableDictionary(const std::map<int32_t, std::string>& target) {
    for (const auto& [key, value] : target) {
        keys.push_back(key);
        values.push_back(value);
    }
}

std::map<int32_t, std::string> SerializableDictionary::target() const {
    std::map<int32_t, std::string> map;
    // Stops at the shorter list, so a surplus key or value is dropped; of equal keys the first one
    // wins.
    for (size_t i = 0; i < std::min(keys.size(), values.size()); ++i) map.emplace(keys[i], values[i]);
    return map;
}

bool SerializableDictionary::IsSound() const { return std::set(keys.begin(), keys.end()).size() == keys.size(); }

std::string Recorder::CalculateMD5(std::string_view text) { return Engine::ToHex(Engine::Md5(text)); }

void Recorder::SaveObject(const Path& path, const ResultRecord& record) {
    const std::string body = Engine::ToJson(record);
    // Hex digits hold no line break, so the first one in the text ends the checksum. The JSON must
    // stay on one line, because LoadObject reads no further than that.
    const std::string packed = Engine::Gzip(CalculateMD5(body) + "\n" + body);
    Engine::Files::WriteWhole(path, Engine::EncryptAes128Cbc(AesKey(), AesIv(), packed));
}

std::optional<std::string> Recorder::ReadBinaryFile(const Path& path) {
    const auto encrypted = Engine::Files::ReadWhole(path);
    const auto packed = encrypted ? Engine::DecryptAes128Cbc(AesKey(), AesIv(), *encrypted) : std::nullopt;
    return packed ? Engine::Gunzip(*packed, 1u << 20) : std::nullopt;
}

std::optional<ResultRecord> Recorder::LoadObject(const Path& path) {
    const auto text = ReadBinaryFile(path);
    const size_t line = text ? text->find('\n') : std::string::npos;
    if (line == std::string::npos) return std::nullopt;
    // With a checksum of 32 characters the body starts at 33. If no second line break follows, the
    // length is far too large and substr cuts it at the end of the text.
    const std::string body = text->substr(line + 1, text->find('\n', line + 1) - line - 1);
    if (text->substr(0, line) != CalculateMD5(body)) return std::nullopt;
    try {
        // The brackets make the single record a list, which must then give exactly one row.
        auto records = ZLKIT::Common::Json::ReadRows<ResultRecord>("[" + body + "]");
        if (records.size() != 1 || !records[0].selectedCharacterDictionary.IsSound() ||
            !records[0].candidateCharacterDictionary.IsSound()) {
            return std::nullopt;
        }
        return std::move(records[0]);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

bool Recorder::IsExistsFile(const Path& path) {
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

void Recorder::DeleteFile(const Path& path) {
    std::error_code ignored;
    // A file that isn't there is no error, so deleting twice does no harm.
    std::filesystem::remove(path, ignored);
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
