/*
 * Turns kana into row, form, page and vowel numbers and back. Four strings are the source of the
 * letter table, and the page table and the index by character are computed from it at compile
 * time, so the three always agree. Lookups by character go through PlaceOf, which answers row 0
 * for what is no letter. Row 0 is blank, so a search for any form of such a character finds none.
 */
#include "words/kana/KanaConfig.h"

namespace Ivra {

namespace {

// A letter's place in its string is its row less one: か and が both stand at 5 and so share row 6.
// A blank too few or too many would move every letter behind it to a wrong row.
constexpr std::array<KanaConfig::Data, KanaConfig::Count> ToDataTbl = [] {
    std::array<KanaConfig::Data, KanaConfig::Count> rows{};
    // Gaps of the grid are blanks.
    constexpr std::u16string_view forms[] = {
        u"あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもや　ゆ　よらりるれろわ　　　　ん",
        u"　　　　　がぎぐげござじずぜぞだぢづでど　　　　　ばびぶべぼ",
        u"　　　　　　　　　　　　　　　　　　　　　　　　　ぱぴぷぺぽ",
        u"ぁぃぅぇぉ　　　　　　　　　　　　っ　　　　　　　　　　　　　　　　　ゃ　ゅ　ょ",
    };
    for (size_t option = 0; option < std::size(forms); ++option) {
        for (size_t i = 0; i < forms[option].size(); ++i) {
            if (forms[option][i] != u'　') rows[i + 1].kana[option] = forms[option][i];
        }
    }
    return rows;
}();

constexpr std::array<KanaConfig::Data, KanaConfig::PageCount> ToPageTbl = [] {
    std::array<KanaConfig::Data, KanaConfig::PageCount> pages{};
    for (int32_t id = 1; id < KanaConfig::Count; ++id) {
        // The division would put ん, row 51, on page 10, which is past the end. It joins わ on page
        // 9.
        const int32_t page = id == 51 ? 9 : (id - 1) / 5;
        if (const char16_t plain = ToDataTbl[id].kana[0]) {
            // Closes the gaps of the grid: や, ゆ and よ come from rows 36, 38 and 40 but take the
            // places 0, 1 and 2.
            size_t next = 0;
            while (pages[page].kana[next]) ++next;
            pages[page].kana[next] = plain;
        }
    }
    return pages;
}();

constexpr std::u16string_view ToPageStr[KanaConfig::PageCount] = {
    u"あいうえお",           u"かきくけこがぎぐげご",
    u"さしすせそざじずぜぞ", u"たちつてとだぢづでどっ****",
    u"なにぬねの",           u"はひふへほばびぶべぼぱぴぷぺぽ",
    u"まみむめも",           u"やゆよ**ゃゅょ**",
    u"らりるれろ",           u"わん***",
};

// Where each character of the hiragana block stands in the table.
struct Place {
    int8_t id = 0;
    int8_t option = 0;
};
constexpr char16_t kFirstHiragana = 0x3040;
constexpr std::array<Place, 96> kPlaces = [] {
    std::array<Place, 96> places{};
    for (int8_t id = 1; id < KanaConfig::Count; ++id) {
        for (int8_t option = 0; option < 4; ++option) {
            // Characters of the block that are not in the table, such as を, keep id 0.
            if (const char16_t letter = ToDataTbl[id].kana[option]) places[letter - kFirstHiragana] = {id, option};
        }
    }
    return places;
}();

constexpr Place PlaceOf(char16_t letter) {
    // A letter below the block wraps around to a large number, so the one comparison catches both
    // sides.
    const auto index = static_cast<char16_t>(letter - kFirstHiragana);
    return index < kPlaces.size() ? kPlaces[index] : Place{};
}

}  // namespace

int32_t KanaConfig::ToId(char16_t letter) { return PlaceOf(letter).id; }

int32_t KanaConfig::ToIdx(char16_t letter) {
    const Place place = PlaceOf(letter);
    // ぱ is form 2 of row 26 and gives 226.
    return 100 * place.option + place.id;
}

int32_t KanaConfig::ToOption(char16_t letter) { return PlaceOf(letter).option; }

int32_t KanaConfig::ToPageId(char16_t letter) {
    const Place place = PlaceOf(letter);
    return place.id == 51 ? 9 : place.id ? (place.id - 1) / 5 : 0;
}

int32_t KanaConfig::ToVowelIdx(char16_t letter) {
    const Place place = PlaceOf(letter);
    // Each page takes five rows, so け in row 9 gives 8 % 5 + 1 = 4.
    return place.id == 0 || place.id == 51 || place.option == Lower ? 0 : (place.id - 1) % 5 + 1;
}

int32_t KanaConfig::ToVowelTypeIdx(char16_t letter) {
    constexpr int32_t types[] = {0, 1, 2, 3, 1, 3};
    return types[ToVowelIdx(letter)];
}

char16_t KanaConfig::ToChar(int32_t id, int32_t option) {
    // Option 4 passes, but the table fills only four forms, so it reads as Empty.
    return id < 0 || id >= Count || option < 0 || option > 4 ? Empty : ToDataTbl[id].kana[option];
}

char16_t KanaConfig::ToPageChar(int32_t pageId, int32_t option) {
    // Here the option is a position on the page, so 4 is its fifth letter.
    return pageId < 0 || pageId >= PageCount || option < 0 || option > 4 ? Empty : ToPageTbl[pageId].kana[option];
}

std::u16string_view KanaConfig::ToPageString(int32_t pageId) {
    return pageId < 0 || pageId >= PageCount ? std::u16string_view() : ToPageStr[pageId];
}

char16_t KanaConfig::GetOptionChar(char16_t letter, int32_t option) {
    const Place place = PlaceOf(letter);
    // The option is added to the form the letter already has: は with 2 and ば with 1 both give ぱ.
    const int32_t wanted = place.option + option;
    const char16_t form = wanted > Non ? ToChar(place.id, wanted) : Empty;
    return form ? form : letter;
}

std::u16string KanaConfig::WordNormalize(std::u16string_view text) {
    std::u16string result(text);
    for (char16_t& letter : result) {
        if (ToId(letter) == EmptyId) letter = u'あ';
    }
    return result;
}

std::u16string KanaConfig::DungeonNormalize(std::u16string_view text) {
    std::u16string result(text);
    int wildcards = 0;
    for (char16_t& letter : result) {
        if (ToId(letter) != EmptyId) continue;
        // Replaced characters count towards the four as well: "?****" becomes "****あ".
        if (letter == u'*' && wildcards >= 4) {
            letter = u'あ';
        } else {
            letter = u'*';
            ++wildcards;
        }
    }
    return result;
}

}  // namespace Ivra
