#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Ivra {

// The letters of the game: the 45 plain hiragana of the fifty-sound grid and their 34 voiced, semi-voiced and small
// forms. A letter's id is its row in the kana table (5 * page + vowel, ん is 51), which a form shares with its plain
// letter; its number is 100 * form + id. Every other character has id and number 0.
class KanaConfig {
public:
    enum Option : int32_t { Non, Dakuten, Handakuten, Lower };

    // One row of the table: a letter's forms by option, 0 where there is none.
    struct Data {
        std::array<char16_t, 5> kana{};
    };

    static constexpr char16_t Empty = 0;
    static constexpr int32_t EmptyId = 0;
    static constexpr int32_t Count = 52;
    static constexpr int32_t PageCount = 10;

    static int32_t ToId(char16_t letter);
    static int32_t ToIdx(char16_t letter);
    static int32_t ToOption(char16_t letter);
    // The consonant row, 0 to 9. The small vowels have none and read as 0.
    static int32_t ToPageId(char16_t letter);
    // The vowel column, 1 to 5; 0 for ん and for small letters.
    static int32_t ToVowelIdx(char16_t letter);
    // Vowels that sound alike to the word prediction: 1 for a and e, 2 for i, 3 for u and o.
    static int32_t ToVowelTypeIdx(char16_t letter);

    // Empty when the row has no such form.
    static char16_t ToChar(int32_t id, int32_t option);
    static char16_t ToPageChar(int32_t pageId, int32_t option);
    // The letters offered for a page, in lines of five, with "*" as filler.
    static std::u16string_view ToPageString(int32_t pageId);
    // The letter in another form, or the letter itself when it has no such form.
    static char16_t GetOptionChar(char16_t letter, int32_t option);

    // Makes a text spellable: every character that is no letter becomes あ.
    static std::u16string WordNormalize(std::u16string_view text);
    // Makes a pattern of letters and wildcards: what is no letter becomes "*", and a "*" after the fourth becomes あ.
    static std::u16string DungeonNormalize(std::u16string_view text);
};

}  // namespace Ivra
