/*
 * Lists the letters a card can switch to and holds the tables of which letters follow one another.
 * The table of followers is written out, and the one of axis letters is derived from it by turning
 * it around when the program starts. The three-letter sequences around small letters are a list of
 * their own.
 */
#include "words/kana/KanaUtil.h"

namespace Ivra {

// An empty default letter gets an empty list for ability 0, as its row has no forms, but the
// vowels for ability 1, as its page reads as 0.
std::vector<Kana> KanaUtil::GetOptionKanaList(int32_t kanaAbilityId, const Kana& defaultKana, int32_t element) {
    std::vector<Kana> list;
    // Drops what makes no letter: the "*" fillers of a page and the forms a row lacks. So つ with
    // ability 0 gives つ, づ and っ.
    const auto offer = [&list](const Kana& kana) {
        if (!kana.Empty()) list.push_back(kana);
    };
    if (kanaAbilityId == 1) {
        const int32_t page = KanaConfig::ToPageId(defaultKana.Char());
        for (char16_t letter : KanaConfig::ToPageString(page)) offer(Kana(letter, element));
    } else if (kanaAbilityId == 0) {
        for (int32_t option = 0; option < 4; ++option) offer(Kana(defaultKana.Id(), option, element));
    }
    return list;
}

// This has to stay above axisCharacterDictionary, which is made from it: objects of one file are
// initialized in the order of their definitions.
const KanaUtil::LetterTable KanaUtil::connectingCharacterDictionary = {
    {u'あ', u"いくつん"},   {u'い', u"いきつん"}, {u'う', u"うん"},     {u'え', u"いきつん"}, {u'お', u"うん"},
    {u'か', u"いくつん"},   {u'き', u"うん"},     {u'く', u"うつん"},   {u'け', u"いきつん"}, {u'こ', u"うくつん"},
    {u'さ', u"いきくつん"}, {u'し', u"うきつん"}, {u'す', u"いう"},     {u'せ', u"いきつん"}, {u'そ', u"うくつん"},
    {u'た', u"いくつん"},   {u'ち', u"うくん"},   {u'つ', u"いう"},     {u'て', u"いきつん"}, {u'と', u"うくん"},
    {u'な', u"いん"},       {u'に', u"うん"},     {u'ぬ', u""},         {u'ね', u"つん"},     {u'の', u"う"},
    {u'は', u"いくつん"},   {u'ひ', u"うん"},     {u'ふ', u"うくつん"}, {u'へ', u"いきつん"}, {u'ほ', u"うくん"},
    {u'ま', u"いくつん"},   {u'み', u"うつん"},   {u'む', u""},         {u'め', u"いつん"},   {u'も', u"うくん"},
    {u'や', u"く"},         {u'ゆ', u"う"},       {u'よ', u"うく"},     {u'ら', u"いくつん"}, {u'り', u"うきつん"},
    {u'る', u"う"},         {u'れ', u"いきつん"}, {u'ろ', u"うくん"},   {u'わ', u"いくん"},   {u'ん', u"ん"},
    {u'が', u"いくつん"},   {u'ぎ', u"うん"},     {u'ぐ', u"うつん"},   {u'げ', u"いきつん"}, {u'ご', u"うくつん"},
    {u'ざ', u"いきくつん"}, {u'じ', u"うきつん"}, {u'ず', u"いう"},     {u'ぜ', u"いきつん"}, {u'ぞ', u"うくつん"},
    {u'だ', u"いくつん"},   {u'ぢ', u"うくん"},   {u'づ', u"いう"},     {u'で', u"いきつん"}, {u'ど', u"うくん"},
    {u'ば', u"いくつん"},   {u'び', u"うん"},     {u'ぶ', u"うくつん"}, {u'べ', u"いきつん"}, {u'ぼ', u"うくん"},
    {u'ぱ', u"いくつん"},   {u'ぴ', u"うん"},     {u'ぷ', u"うくつん"}, {u'ぺ', u"いきつん"}, {u'ぽ', u"うくん"},
    {u'ぁ', u""},           {u'ぃ', u""},         {u'ぅ', u""},         {u'ぇ', u""},         {u'ぉ', u""},
    {u'っ', u""},           {u'ゃ', u"く"},       {u'ゅ', u"うく"},     {u'ょ', u"うく"},
};

// Small letters and ん start no axis, so they are left out.
const KanaUtil::LetterTable KanaUtil::axisCharacterDictionary = [] {
    LetterTable table;
    for (const char16_t axis : std::u16string_view(u"いうんゃゅょくつき")) {
        // No follower list above names ゃ, ゅ or ょ, so a search would find nothing. The letters that
        // take them are given directly.
        if (KanaConfig::ToOption(axis) == KanaConfig::Lower) {
            table.emplace_back(axis, u"きしちにひみりぎじび");
            continue;
        }
        std::u16string before;
        for (const auto& [letter, followers] : connectingCharacterDictionary) {
            // Without this test ゃ, ゅ and ょ would be listed before く, and ん before itself. For き
            // the result begins with い, え, け, さ.
            const bool startsAxis = KanaConfig::ToOption(letter) != KanaConfig::Lower && letter != u'ん';
            if (startsAxis && followers.find(axis) != std::u16string::npos) before += letter;
        }
        table.emplace_back(axis, before);
    }
    return table;
}();

// Each sequence is one of the ten letters that axisCharacterDictionary gives for the small letter,
// then that letter, then う or く.
const std::vector<std::pair<char16_t, std::vector<std::u16string>>> KanaUtil::yoonWordDictionary = {
    {u'ゃ',
     {u"きゃく", u"しゃく", u"ちゃく", u"にゃく", u"ひゃく", u"みゃく", u"りゃく", u"ぎゃく", u"じゃく", u"びゃく"}},
    {u'ゅ',
     {u"きゅう", u"しゅう", u"しゅく", u"ちゅう", u"にゅう", u"ひゅう", u"みゅう", u"りゅう", u"ぎゅう", u"じゅう",
      u"じゅく", u"びゅう"}},
    {u'ょ',
     {u"きょう", u"きょく", u"しょう", u"しょく", u"ちょう", u"にょう", u"ひょう", u"みょう", u"りょう", u"ぎょう",
      u"ぎょく", u"じょう", u"じょく", u"びょう"}},
};

}  // namespace Ivra
