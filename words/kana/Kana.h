#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "words/kana/KanaConfig.h"

namespace Ivra {

// One letter as cards and slots bear it: a letter of the kana table with the element it is shown in, or empty. What is
// no letter makes an empty one, without an element.
class Kana {
public:
    Kana() = default;
    Kana(char16_t letter, int32_t element) { Set(letter, element); }
    Kana(int32_t id, int32_t option, int32_t element) { Set(id, option, element); }

    void Set(char16_t letter, int32_t element);
    void Set(int32_t id, int32_t option, int32_t element) { Set(KanaConfig::ToChar(id, option), element); }
    void SetEmpty() { *this = Kana(); }

    char16_t Char() const { return c; }
    std::string String() const;
    int32_t Id() const { return id; }
    int32_t Option() const { return option; }
    int32_t Idx() const { return 100 * option + id; }
    int32_t Element() const { return element; }
    bool Empty() const { return id == KanaConfig::EmptyId; }

    // い, う and ん, which go with nearly every letter.
    bool IsConnectLetter() const { return c == u'い' || c == u'う' || c == u'ん'; }
    // The small vowels don't count.
    bool IsSmallLetter() const { return c == u'ゃ' || c == u'ゅ' || c == u'ょ' || c == u'っ'; }
    bool IsSameIdx(char16_t letter) const { return KanaConfig::ToIdx(letter) == Idx(); }
    bool IsSameVowelType(char16_t letter) const {
        return KanaConfig::ToVowelTypeIdx(letter) == KanaConfig::ToVowelTypeIdx(c);
    }

private:
    char16_t c = KanaConfig::Empty;
    int32_t id = KanaConfig::EmptyId;
    int32_t option = KanaConfig::Non;
    int32_t element = 0;
};

// Letters are the same when character and element are.
struct KanaEqualityComparer {
    static bool Equals(const Kana& x, const Kana& y) { return x.Char() == y.Char() && x.Element() == y.Element(); }
    static size_t GetHashCode(const Kana& kana) { return std::hash<char16_t>()(kana.Char()); }

    bool operator()(const Kana& x, const Kana& y) const { return Equals(x, y); }
    size_t operator()(const Kana& kana) const { return GetHashCode(kana); }
};

}  // namespace Ivra
