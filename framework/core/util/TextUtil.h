#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace ZLKIT::Common {

enum class TextEncoding { Utf8, Utf16, Utf16BigEndian };

// Text files, read and written whole. Nothing here throws: a failure is false, an empty text or no lines.
//
// New files open with the mark that tells their encoding; when reading, that mark counts for more than the argument.
class TextUtil {
public:
    // The folder must exist.
    static bool WriteText(const std::filesystem::path& path, std::string_view text,
                          TextEncoding encoding = TextEncoding::Utf8);
    // A missing file is made.
    static bool AppendText(const std::filesystem::path& path, std::string_view text, TextEncoding encoding);
    static std::string ReadText(const std::filesystem::path& path, TextEncoding encoding);
    // Without their ends. A line that opens with a NUL character ends the text.
    static std::vector<std::string> ReadLines(const std::filesystem::path& path, TextEncoding encoding);
};

}  // namespace ZLKIT::Common
