#include "engine/base/Utf.h"

#include <cstdint>

namespace Engine {

namespace {

constexpr char32_t kReplacement = 0xFFFD;
constexpr char32_t kBroken = 0xFFFFFFFF;

// Reads the code point at `at` and steps past it. Broken bytes give kBroken, once for each part that could not be the
// beginning of a letter.
char32_t Next(std::string_view text, size_t& at) {
    const auto byte = [&text](size_t i) { return static_cast<uint8_t>(text[i]); };
    const uint8_t first = byte(at++);
    if (first < 0x80) return first;
    if (first < 0xC2 || first > 0xF4) return kBroken;

    const int following = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    char32_t point = first & (0x3F >> following);
    // The second byte's range shuts out overlong forms, surrogates and what lies beyond U+10FFFF.
    uint8_t lowest = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    uint8_t highest = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    for (int i = 0; i < following; ++i) {
        if (at >= text.size() || byte(at) < lowest || byte(at) > highest) return kBroken;
        point = point << 6 | (byte(at++) & 0x3F);
        lowest = 0x80;
        highest = 0xBF;
    }
    return point;
}

void Append(std::string& text, char32_t point) {
    const auto byte = [&text](char32_t bits) { text += static_cast<char>(bits); };
    if (point < 0x80) {
        byte(point);
        return;
    }
    if (point < 0x800) {
        byte(0xC0 | point >> 6);
    } else {
        if (point < 0x10000) {
            byte(0xE0 | point >> 12);
        } else {
            byte(0xF0 | point >> 18);
            byte(0x80 | (point >> 12 & 0x3F));
        }
        byte(0x80 | (point >> 6 & 0x3F));
    }
    byte(0x80 | (point & 0x3F));
}

bool IsHighSurrogate(char16_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
bool IsLowSurrogate(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        char32_t point = Next(text, at);
        if (point == kBroken) point = kReplacement;
        if (point < 0x10000) {
            units += static_cast<char16_t>(point);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (point >> 10));
            units += static_cast<char16_t>(0xDC00 | (point & 0x3FF));
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size() * 3);
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t point = units[i];
        if (IsHighSurrogate(units[i]) && i + 1 < units.size() && IsLowSurrogate(units[i + 1])) {
            point = 0x10000 + ((point & 0x3FF) << 10) + (units[++i] & 0x3FF);
        } else if (IsHighSurrogate(units[i]) || IsLowSurrogate(units[i])) {
            point = kReplacement;
        }
        Append(text, point);
    }
    return text;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string points;
    points.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const char32_t point = Next(text, at);
        points += point == kBroken ? kReplacement : point;
    }
    return points;
}

std::string ToUtf8(std::u32string_view points) {
    std::string text;
    text.reserve(points.size() * 3);
    for (const char32_t point : points) Append(text, point);
    return text;
}

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t point = Next(text, at);
        length += point != kBroken && point >= 0x10000 ? 2 : 1;
    }
    return length;
}

bool IsValidUtf8(std::string_view text) {
    for (size_t at = 0; at < text.size();) {
        if (Next(text, at) == kBroken) return false;
    }
    return true;
}

}  // namespace Engine
