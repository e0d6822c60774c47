/*
 * Packs lists into bytes and stores them as base64 text, splits 64-bit numbers over two settings,
 * and keeps records as JSON. The first byte of a packed list is its `ArrayType`, which the getters
 * check before they trust the rest. Numbers and booleans share `ReadBytes`; texts have a reader of
 * their own, because only their header is base64. Whatever can't be decoded goes to
 * `ReportDamaged`, and the caller then gets its defaults, while a wrong kind or length gives an
 * empty list without a report. The values of `ArrayType` and the byte positions are therefore part
 * of the stored data.
 */
#include "data/util/StoredPrefs.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <optional>
#include <set>

#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/base/Utf.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"

namespace Ivra::Util {

using Engine::Settings;
using ArrayType = StoredPrefsArray::ArrayType;

namespace {

constexpr size_t kLongestText = 255;  // its length is one byte

// The numbers are copied from memory as they are, so the order of bytes in memory is the order in
// the setting.
static_assert(std::endian::native == std::endian::little, "numbers are stored with their lowest byte first");

// What is stored there; nothing when there is no such key, or no base64 behind it.
std::optional<std::string> ReadBytes(const std::string& key) {
    if (!Settings::Has(key)) return std::nullopt;
    auto bytes = Engine::FromBase64(Settings::GetString(key));
    // Reported here, then returned as nothing, so callers treat damage and a missing key alike.
    if (!bytes) StoredPrefsUtils::ReportDamaged(key);
    return bytes;
}

bool IsKind(std::string_view bytes, ArrayType kind) {
    return !bytes.empty() && static_cast<uint8_t>(bytes[0]) == static_cast<uint8_t>(kind);
}

template <class T>
void SetNumbers(const std::string& key, const std::vector<T>& values, ArrayType kind) {
    // The stored layout has 4 bytes for each element, and both sides copy whole arrays by this
    // size.
    static_assert(sizeof(T) == 4);
    // Fills the whole buffer with the kind, but only the first byte keeps it; the copy below
    // overwrites the others. The list {1, 2} of Int32 takes 1 + 2 * 4 = 9 bytes.
    std::string bytes(1 + values.size() * sizeof(T), static_cast<char>(kind));
    if (!values.empty()) std::memcpy(bytes.data() + 1, values.data(), values.size() * sizeof(T));
    Settings::SetString(key, Engine::ToBase64(bytes));
}

template <class T>
std::vector<T> GetNumbers(const std::string& key, ArrayType kind, T defaultValue, size_t defaultSize) {
    const auto bytes = ReadBytes(key);
    if (!bytes) return std::vector<T>(defaultSize, defaultValue);
    // `IsKind` has to come first: it turns away an empty buffer, for which size() - 1 would wrap
    // round to a huge number.
    if (!IsKind(*bytes, kind) || (bytes->size() - 1) % sizeof(T) != 0) return {};
    std::vector<T> values((bytes->size() - 1) / sizeof(T));
    if (!values.empty()) std::memcpy(values.data(), bytes->data() + 1, bytes->size() - 1);
    return values;
}

}  // namespace

void StoredPrefsArray::SetInts(const std::string& key, const std::vector<int32_t>& values) {
    SetNumbers(key, values, ArrayType::Int32);
}

std::vector<int32_t> StoredPrefsArray::GetInts(const std::string& key, int32_t defaultValue, size_t defaultSize) {
    return GetNumbers(key, ArrayType::Int32, defaultValue, defaultSize);
}

void StoredPrefsArray::SetFloats(const std::string& key, const std::vector<float>& values) {
    SetNumbers(key, values, ArrayType::Float);
}

std::vector<float> StoredPrefsArray::GetFloats(const std::string& key, float defaultValue, size_t defaultSize) {
    return GetNumbers(key, ArrayType::Float, defaultValue, defaultSize);
}

void StoredPrefsArray::SetBoolArray(const std::string& key, const std::vector<bool>& values) {
    const auto count = static_cast<int32_t>(values.size());
    // Bits are rounded up to whole bytes: 10 booleans take (10 + 7) / 8 = 2 bytes, 7 with the kind
    // and the count. The zeros matter, since only true elements are written below.
    std::string bytes(1 + sizeof count + (values.size() + 7) / 8, '\0');
    bytes[0] = static_cast<char>(ArrayType::Bool);
    std::memcpy(bytes.data() + 1, &count, sizeof count);
    for (size_t i = 0; i < values.size(); ++i) {
        // The bits start at byte 5, after the kind and the four bytes of the count. Element 9 is
        // bit 1 of byte 6.
        if (values[i]) bytes[5 + i / 8] |= static_cast<char>(1 << i % 8);
    }
    Settings::SetString(key, Engine::ToBase64(bytes));
}

std::vector<bool> StoredPrefsArray::GetBoolArray(const std::string& key, bool defaultValue, size_t defaultSize) {
    const auto bytes = ReadBytes(key);
    if (!bytes) return std::vector<bool>(defaultSize, defaultValue);
    int32_t count = 0;
    if (!IsKind(*bytes, ArrayType::Bool) || bytes->size() < 1 + sizeof count) return {};
    std::memcpy(&count, bytes->data() + 1, sizeof count);
    // A count that is negative or larger than the stored bits would make the loop read past the
    // buffer. Seven bytes hold at most (7 - 5) * 8 = 16 booleans.
    if (count < 0 || static_cast<size_t>(count) > (bytes->size() - 5) * 8) return {};
    std::vector<bool> values(count);
    for (size_t i = 0; i < values.size(); ++i) values[i] = (*bytes)[5 + i / 8] >> i % 8 & 1;
    return values;
}

// Lengths are counted in UTF-16 units while the texts themselves are joined as UTF-8. The list
// "ab", "c" gives the header bytes 3, 2, 1 and then "|abc" as plain text.
bool StoredPrefsArray::SetStrings(const std::string& key, const std::vector<std::string>& values) {
    std::string header(1, static_cast<char>(ArrayType::String));
    std::string texts;
    for (const std::string& value : values) {
        const size_t length = Engine::Utf16Length(value);
        // Leaves before anything is written, so an earlier value under the key stays as it was.
        if (length > kLongestText) return false;
        header += static_cast<char>(length);
        texts += value;
    }
    Settings::SetString(key, Engine::ToBase64(header) + "|" + texts);
    return true;
}

std::vector<std::string> StoredPrefsArray::GetStrings(const std::string& key, const std::string& defaultValue,
                                                      size_t defaultSize) {
    if (!Settings::Has(key)) return std::vector<std::string>(defaultSize, defaultValue);
    const std::string stored = Settings::GetString(key);
    // Base64 has no "|", so the first one is the separator, even when the texts contain more of
    // them.
    const size_t bar = stored.find('|');
    const auto header = bar == std::string::npos ? std::nullopt : Engine::FromBase64(stored.substr(0, bar));
    if (!header) {
        StoredPrefsUtils::ReportDamaged(key);
        return std::vector<std::string>(defaultSize, defaultValue);
    }
    if (!IsKind(*header, ArrayType::String)) return {};
    // Converted as a whole, because the lengths in the header count UTF-16 units; cutting the
    // UTF-8 bytes by them would split letters such as 年.
    const std::u16string texts = Engine::ToUtf16(std::string_view(stored).substr(bar + 1));
    std::vector<std::string> values;
    size_t begin = 0;
    for (const char lengthByte : header->substr(1)) {
        // Lengths above 127 would be negative where char is signed, so the byte is read as
        // unsigned.
        const auto length = static_cast<uint8_t>(lengthByte);
        // The header promises more text than there is: the whole list is given up, not just its
        // end.
        if (begin + length > texts.size()) return {};
        values.push_back(Engine::ToUtf8(std::u16string_view(texts).substr(begin, length)));
        begin += length;
    }
    return values;
}

void StoredPrefsArray::SetLong(const std::string& key, int64_t value) {
    // Keeps the lowest 32 bits, which may read as a negative number; `GetLong` undoes this.
    Settings::SetInt(key + "_lowBits", static_cast<int32_t>(value));
    Settings::SetInt(key + "_highBits", static_cast<int32_t>(value >> 32));
}

int64_t StoredPrefsArray::GetLong(const std::string& key, int64_t defaultValue) {
    const int32_t low = Settings::GetInt(key + "_lowBits", static_cast<int32_t>(defaultValue));
    const int32_t high = Settings::GetInt(key + "_highBits", static_cast<int32_t>(defaultValue >> 32));
    // The low half must go through uint32_t. For 4294967295 it is stored as -1, and widening that
    // with its sign would set all the upper bits as well.
    return static_cast<int64_t>(high) << 32 | static_cast<uint32_t>(low);
}

void StoredPrefsArray::SetBool(const std::string& name, bool value) { Settings::SetInt(name, value); }

bool StoredPrefsArray::GetBool(const std::string& name, bool defaultValue) {
    // The default travels as 0 or 1, so it passes the same comparison as a stored number.
    return Settings::GetInt(name, defaultValue) == 1;
}

void StoredPrefsUtils::Write(std::string_view key, const void* object, const Engine::TypeInfo& type) {
    Settings::SetString(key, Engine::ToJson(object, type));
}

bool StoredPrefsUtils::Read(std::string_view key, void* object, const Engine::TypeInfo& type) {
    using namespace ZLKIT::Common::Json;
    const std::string json = Settings::GetString(key);
    // A missing key and an empty text both count as no record, and neither is reported.
    if (json.empty()) return false;
    try {
        Reader reader(json);
        RecordReader(reader, RecordReader::Null::IsNoValue).ReadValue(object, type);
        // The reader can fail in two ways, by its flag or by throwing; both end at the report
        // below. The object may be half filled by then, which is why `GetObject` returns a new one
        // on false.
        if (!reader.IsError) return true;
    } catch (const Error&) {
    }
    ReportDamaged(key);
    return false;
}

void StoredPrefsUtils::ReportDamaged(std::string_view key) {
    // Lives as long as the program, so a key that is read again and again is logged only once.
    static std::set<std::string, std::less<>> reported;
    if (!reported.emplace(key).second) return;
    Engine::Log::Fault("stored but unreadable, counts as missing: " + std::string(key));
}

}  // namespace Ivra::Util
