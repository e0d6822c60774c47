#include "engine/base/Utf.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(UtfTest, ConvertsBothWays) {
    const std::string text = "aéかな𠮟😀";
    EXPECT_EQ(ToUtf16(text), u"aéかな𠮟😀");
    EXPECT_EQ(ToUtf8(u"aéかな𠮟😀"), text);
    EXPECT_EQ(ToUtf32(text), U"aéかな𠮟😀");
    EXPECT_EQ(ToUtf8(U"aéかな𠮟😀"), text);
    EXPECT_EQ(Utf16Length(text), 8u);
    EXPECT_TRUE(IsValidUtf8(text));
}

TEST(UtfTest, EachBrokenPartIsOneReplacement) {
    struct Case {
        std::string text;
        const char16_t* units;
    };
    const Case cases[] = {
        {"a\xE3\x81", u"a\xFFFD"},  // cut off
        {"\xE3\x81"
         "b",
         u"\xFFFD"
         u"b"},                                             // the next letter is kept
        {"\x80\xC0\xAF", u"\xFFFD\xFFFD\xFFFD"},            // overlong
        {"\xED\xA0\x80", u"\xFFFD\xFFFD\xFFFD"},            // a surrogate
        {"\xF4\x90\x80\x80", u"\xFFFD\xFFFD\xFFFD\xFFFD"},  // beyond the last code point
    };
    for (const Case& c : cases) {
        EXPECT_EQ(ToUtf16(c.text), c.units);
        EXPECT_EQ(Utf16Length(c.text), std::u16string_view(c.units).size());
        EXPECT_FALSE(IsValidUtf8(c.text));
    }
    const char16_t lone[] = {u'a', 0xD83D, u'b', 0xDE00};
    EXPECT_EQ(ToUtf8({lone, 4}), "a\uFFFDb\uFFFD");
}

}  // namespace
