#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <vector>

namespace Engine {

// The number that the whole text spells, without spaces around it; nothing for any other text. A whole number may have
// another base than 10.
template <class Number, class... Base>
std::optional<Number> ParseNumber(std::string_view text, Base... base) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// What stands between the separators. An empty text has one empty part.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

}  // namespace Engine
