#include "words/kana/Kana.h"

#include <gtest/gtest.h>

#include "engine/base/Utf.h"
#include "words/kana/KanaUtil.h"

using Ivra::Kana;
using Ivra::KanaConfig;
using Ivra::KanaUtil;

namespace {

TEST(KanaTest, EveryLetterKnowsItsPlaceInTheTable) {
    struct Case {
        char16_t letter;
        int32_t id, idx, page, vowel, vowelType;
    };
    const Case cases[] = {
        {u'あ', 1, 1, 0, 1, 1},    {u'が', 6, 106, 1, 1, 1}, {u'ぱ', 26, 226, 5, 1, 1}, {u'っ', 18, 318, 3, 0, 0},
        {u'ゃ', 36, 336, 7, 0, 0}, {u'ゆ', 38, 38, 7, 3, 3}, {u'よ', 40, 40, 7, 5, 3},  {u'わ', 46, 46, 9, 1, 1},
        {u'ん', 51, 51, 9, 0, 0},  {u'ぁ', 1, 301, 0, 0, 0}, {u'ア', 0, 0, 0, 0, 0},    {u'を', 0, 0, 0, 0, 0},
        {u'*', 0, 0, 0, 0, 0},     {u'\0', 0, 0, 0, 0, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(Engine::ToUtf8({&c.letter, 1}));
        EXPECT_EQ(KanaConfig::ToId(c.letter), c.id);
        EXPECT_EQ(KanaConfig::ToIdx(c.letter), c.idx);
        EXPECT_EQ(KanaConfig::ToPageId(c.letter), c.page);
        EXPECT_EQ(KanaConfig::ToVowelIdx(c.letter), c.vowel);
        EXPECT_EQ(KanaConfig::ToVowelTypeIdx(c.letter), c.vowelType);
    }
    int letters = 0;
    for (int32_t id = 0; id < KanaConfig::Count; ++id) {
        for (int32_t option = 0; option <= 4; ++option) {
            const char16_t letter = KanaConfig::ToChar(id, option);
            if (!letter) continue;
            ++letters;
            EXPECT_EQ(KanaConfig::ToIdx(letter), 100 * option + id);
        }
    }
    EXPECT_EQ(letters, 79);
}

TEST(KanaTest, WhatIsNoLetterIsEmptyWithoutElement) {
    for (const Kana& kana : {Kana(u'*', 3), Kana(u'ア', 3), Kana(0, 0, 3), Kana(37, 0, 3), Kana(6, 2, 3),
                             Kana(52, 0, 3), Kana(-1, 0, 3), Kana(1, 5, 3)}) {
        EXPECT_TRUE(kana.Empty());
        EXPECT_EQ(kana.Char(), 0);
        EXPECT_EQ(kana.String(), "");
        EXPECT_EQ(kana.Element(), 0);
    }
    const Kana pa(26, 2, 1);
    EXPECT_EQ(pa.String(), "ぱ");
    EXPECT_EQ(pa.Element(), 1);
}

TEST(KanaTest, FormsOfALetter) {
    EXPECT_EQ(KanaConfig::GetOptionChar(u'か', 1), u'が');
    EXPECT_EQ(KanaConfig::GetOptionChar(u'は', 2), u'ぱ');
    EXPECT_EQ(KanaConfig::GetOptionChar(u'あ', 3), u'ぁ');
    EXPECT_EQ(KanaConfig::GetOptionChar(u'か', 2), u'か');
    EXPECT_EQ(KanaConfig::GetOptionChar(u'が', 0), u'が');
    EXPECT_EQ(KanaConfig::GetOptionChar(u'x', 1), u'x');

    const auto listed = [](int32_t ability, char16_t letter) {
        std::string text;
        for (const Kana& kana : KanaUtil::GetOptionKanaList(ability, Kana(letter, 0), 2)) text += kana.String();
        return text;
    };
    EXPECT_EQ(listed(0, u'つ'), "つづっ");
    EXPECT_EQ(listed(1, u'つ'), "たちつてとだぢづでどっ");
    EXPECT_EQ(listed(1, u'\0'), "あいうえお");
    EXPECT_EQ(listed(2, u'つ'), "");
}

TEST(KanaTest, TextsAreMadeSpellable) {
    EXPECT_EQ(KanaConfig::WordNormalize(u"かaき"), u"かあき");
    EXPECT_EQ(KanaConfig::DungeonNormalize(u"**x**"), u"****あ");
    EXPECT_EQ(KanaConfig::DungeonNormalize(u"abcdef"), u"******");
}

TEST(KanaTest, LettersBeforeAnAxis) {
    const std::pair<char16_t, size_t> counts[] = {{u'い', 31}, {u'う', 38}, {u'ん', 58}, {u'ゃ', 10}, {u'ゅ', 10},
                                                  {u'ょ', 10}, {u'く', 31}, {u'つ', 39}, {u'き', 17}};
    ASSERT_EQ(KanaUtil::axisCharacterDictionary.size(), std::size(counts));
    for (size_t i = 0; i < std::size(counts); ++i) {
        EXPECT_EQ(KanaUtil::axisCharacterDictionary[i].first, counts[i].first);
        EXPECT_EQ(KanaUtil::axisCharacterDictionary[i].second.size(), counts[i].second);
    }
}

}  // namespace
