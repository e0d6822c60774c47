/*
 * Turns text in memory, which is UTF-8, into the bytes of a chosen encoding and back. Both writers
 * go through Encode, which also makes the opening mark, and ReadText goes through Decode, which
 * takes that mark off again. ReadLines splits what ReadText returns, so a file that can't be read
 * gives no lines, just like an empty one.
 */
#include "framework/core/util/TextUtil.h"

#include <algorithm>
#include <fstream>
#include <optional>

#include "engine/base/Files.h"
#include "engine/base/Utf.h"

namespace fs = std::filesystem;

namespace ZLKIT::Common {

namespace {

constexpr const char* kMark = "\uFEFF";

// Each UTF-16 unit becomes two bytes, the low one first for Utf16 and the high one first for
// Utf16BigEndian: U+FEFF gives FF FE or FE FF.
std::string Encode(std::string_view text, TextEncoding encoding) {
    if (encoding == TextEncoding::Utf8) return std::string(text);
    std::string bytes;
    for (const char16_t unit : Engine::ToUtf16(text)) {
        const char low = static_cast<char>(unit), high = static_cast<char>(unit >> 8);
        bytes += encoding == TextEncoding::Utf16 ? low : high;
        bytes += encoding == TextEncoding::Utf16 ? high : low;
    }
    return bytes;
}

std::string Decode(std::string_view bytes, TextEncoding encoding) {
    // The marks are EF BB BF, FF FE and FE FF. They start with different bytes, so at most one
    // fits; if none does, the argument decides.
    for (const auto marked : {TextEncoding::Utf8, TextEncoding::Utf16, TextEncoding::Utf16BigEndian}) {
        const std::string mark = Encode(kMark, marked);
        if (!bytes.starts_with(mark)) continue;
        bytes.remove_prefix(mark.size());
        encoding = marked;
        break;
    }
    if (encoding == TextEncoding::Utf8) return std::string(bytes);
    std::u16string units;
    // An odd byte at the end has no partner and is dropped.
    for (size_t i = 0; i + 1 < bytes.size(); i += 2) {
        const auto first = static_cast<uint8_t>(bytes[i]), second = static_cast<uint8_t>(bytes[i + 1]);
        units += static_cast<char16_t>(encoding == TextEncoding::Utf16 ? second << 8 | first : first << 8 | second);
    }
    return Engine::ToUtf8(units);
}

}  // namespace

bool TextUtil::WriteText(const fs::path& path, std::string_view text, TextEncoding encoding) {
    std::error_code error;
    if (path.has_parent_path() && !fs::is_directory(path.parent_path(), error)) return false;
    return Engine::Files::WriteWhole(path, Encode(kMark, encoding) + Encode(text, encoding));
}

bool TextUtil::AppendText(const fs::path& path, std::string_view text, TextEncoding encoding) {
    std::ofstream file(path, std::ios::app | std::ios::ate | std::ios::binary);
    // Only a file that is still empty gets the mark. Further on, it would be read as a part of the
    // text.
    if (file.tellp() == 0) file << Encode(kMark, encoding);
    file << Encode(text, encoding);
    file.close();
    return file.good();
}

std::string TextUtil::ReadText(const fs::path& path, TextEncoding encoding) {
    const std::optional<std::string> bytes = Engine::Files::ReadWhole(path);
    return bytes ? Decode(*bytes, encoding) : "";
}

std::vector<std::string> TextUtil::ReadLines(const fs::path& path, TextEncoding encoding) {
    std::vector<std::string> lines;
    const std::string text = ReadText(path, encoding);
    // A line end closes a line and opens none after it: "a\r\n\r\nb\n" gives "a", "" and "b".
    for (size_t start = 0; start < text.size() && text[start] != '\0';) {
        const size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        lines.push_back(text.substr(start, end - start));
        // After a last line without an end, start becomes size + 1, which ends the loop.
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

}  // namespace ZLKIT::Common
