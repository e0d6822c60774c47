#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Texts are UTF-8; a letter of the game is one UTF-16 unit. Whatever counts, hashes or cuts by letters converts here.
// Damaged input gives U+FFFD for each broken part.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view points);

// The number of UTF-16 units, without converting.
size_t Utf16Length(std::string_view text);
bool IsValidUtf8(std::string_view text);

}  // namespace Engine
