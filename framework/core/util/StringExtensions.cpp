/*
 * Reads numbers out of text and compares text with lists of patterns. Both number methods share
 * one strict reader and fall back to the caller's default; the pattern methods share one helper
 * that stops at the first hit.
 */
#include "framework/core/util/StringExtensions.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace ZLKIT::Common {

namespace {

// False when anything but the number and white space stands in the text.
template <class T>
bool Read(std::string_view text, T& number) {
    constexpr const char* white = " \t\n\v\f\r";
    // In a text of white space alone nothing is found, so min takes the whole length away and the
    // text becomes empty, which from_chars refuses.
    text.remove_prefix(std::min(text.find_first_not_of(white), text.size()));
    text = text.substr(0, text.find_last_not_of(white) + 1);
    // from_chars takes a minus but no plus, so "+5" loses its sign and gives 5, while "+-5" keeps
    // it and fails.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Reading must reach the end: "12abc" stops after 12 and fails, as does 3000000000 for an
    // int32_t.
    return error == std::errc() && end == text.data() + text.size();
}

template <class Test>
bool Any(const StringExtensions::Patterns& patterns, const Test& test) {
    return std::any_of(patterns.begin(), patterns.end(), test);
}

}  // namespace

int32_t StringExtensions::ToInt(std::string_view self, int32_t defaultValue) {
    int32_t number = 0;
    return Read(self, number) ? number : defaultValue;
}

float StringExtensions::ToFloat(std::string_view self, float defaultValue) {
    float number = 0;
    // from_chars also reads "inf" and "nan"; those give the default.
    return Read(self, number) && std::isfinite(number) ? number : defaultValue;
}

bool StringExtensions::IsMatchAny(std::string_view self, const Patterns& patterns) {
    return Any(patterns, [self](const std::string& pattern) { return self == pattern; });
}

bool StringExtensions::ContainsAny(std::string_view self, const Patterns& patterns) {
    return Any(patterns, [self](const std::string& pattern) { return self.find(pattern) != std::string_view::npos; });
}

bool StringExtensions::StartsWithAny(std::string_view self, const Patterns& patterns) {
    return Any(patterns, [self](const std::string& pattern) { return self.starts_with(pattern); });
}

bool StringExtensions::EndsWithAny(std::string_view self, const Patterns& patterns) {
    return Any(patterns, [self](const std::string& pattern) { return self.ends_with(pattern); });
}

bool StringExtensions::ContainsAll(std::string_view self, const Patterns& patterns) {
    // Asks whether a pattern is missing, so an empty list gives true here but false in the Any
    // methods.
    return !Any(patterns, [self](const std::string& pattern) { return self.find(pattern) == std::string_view::npos; });
}

}  // namespace ZLKIT::Common
