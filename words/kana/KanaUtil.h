#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "words/kana/Kana.h"

namespace Ivra {

// Which letters a card can switch to, and which letters follow one another in Japanese words (for the game in which
// players build words around an axis).
class KanaUtil {
public:
    // The letters a card may show: those of its letter's whole row (ability 1), the forms of its own letter (ability
    // 0), or none.
    static std::vector<Kana> GetOptionKanaList(int32_t kanaAbilityId, const Kana& defaultKana, int32_t element);

    // A letter and the letters that go with it, in the order in which they are offered.
    using LetterTable = std::vector<std::pair<char16_t, std::u16string>>;
    // For every letter of the game, the letters that may follow it.
    static const LetterTable connectingCharacterDictionary;
    // For each axis letter, the letters that may stand before it.
    static const LetterTable axisCharacterDictionary;
    // For ゃ, ゅ and ょ, the three-letter sequences around them that count.
    static const std::vector<std::pair<char16_t, std::vector<std::u16string>>> yoonWordDictionary;
};

}  // namespace Ivra
