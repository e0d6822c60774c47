/*
 * Picks a word, the places to leave blank and the letters to offer there, and finds the words that
 * a row of letters spells. Points give a level, the level a length and a number of blanks, the
 * word its blank places, and these the offered letters. The one lasting state is the list of asked
 * ids for each length, so the same object has to serve a whole game. Words are UTF-16 because one
 * kana is then one index.
 */
#include "scenes/minigame/word_making/Questions.h"

#include <algorithm>
#include <numeric>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "scenes/minigame/Chance.h"
#include "words/kana/KanaUtil.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

namespace {

constexpr std::u16string_view kSmallY = u"ゃゅょ", kSmallVowels = u"ぁぃぅぇぉ";

template <class List, class Value>
bool Has(const List& list, const Value& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}

// A letter without an entry gives an empty value, so callers can use the result without a test.
template <class Table>
auto EntryOf(const Table& table, char16_t letter) {
    const auto found = std::ranges::find(table, letter, [](const auto& entry) { return entry.first; });
    return found == table.end() ? decltype(found->second){} : found->second;
}

// A letter that opens the word has no places at all.
std::vector<int32_t> SearchCharacterIndex(std::u16string_view word, char16_t letter) {
    std::vector<int32_t> places;
    // Callers read the letter at place - 1, so 0 must not get into the list. A find at 0 also ends
    // the search: い in いちい gives no places, not even 2.
    for (size_t at = word.find(letter); at != word.npos && at != 0; at = word.find(letter, at + 1)) {
        places.push_back(static_cast<int32_t>(at));
    }
    return places;
}

// How many blanks lie next to a place without a gap, up to two on each side.
int32_t CountNeighbours(const std::vector<int32_t>& blanks, int32_t place) {
    int32_t count = 0;
    for (const int32_t step : {-1, 1}) {
        // With blanks 1 and 2, place 3 counts 2: the walk to the left meets both, the one to the
        // right stops at 4.
        for (int32_t at = place + step; at != place + 3 * step && Has(blanks, at); at += step) ++count;
    }
    return count;
}

// What can't stand alone needs the right letters around it. 0 stands for the word's ends.
bool CanStand(char16_t letter, char16_t before, char16_t after, int32_t place) {
    if (Has(kSmallVowels, letter)) return false;
    const bool isSmallY = Has(kSmallY, letter);
    if (!isSmallY && letter != u'ん' && letter != u'っ') return true;
    if (place == 0 || letter == before || letter == after) return false;
    if (!isSmallY) return true;
    // A small ゃ, ゅ or ょ passes only if the table lists it together with the letter before it and,
    // unless the word ends here, the one after it.
    std::u16string syllable{before, letter};
    if (after) syllable += after;
    return Has(EntryOf(KanaUtil::yoonWordDictionary, letter), syllable);
}

}  // namespace

// Whole division: 60 points give level 2, and 130 would give 5 but are held at 4.
int32_t Questions::GetStageLevel(int32_t points) { return std::clamp(points / 25, 0, 4); }
int32_t Questions::WordLength(int32_t level) { return std::min(level + 5, WordMaster::maxLength); }
int32_t Questions::BlankCount(int32_t level) { return std::min(level + 2, 4); }

int32_t Questions::LotteryQuestionPattern() { return DrawBelow(2); }

std::vector<WordCheckResult> Questions::FindWords(std::u16string_view row) {
    auto found = Util::Context::data().WordLogicInstance()->CheckText(row);
    for (WordCheckResult& word : found) {
        // Homonyms are thinned out first; a word goes only when none of its homonyms is left.
        word.homonyms = word.homonyms.Where([](const WordMaster::Param& homonym) { return homonym.is_disable == 0; });
    }
    std::erase_if(found, [](const WordCheckResult& word) { return word.homonyms.empty(); });
    // Stable, so words with the same start keep the order in which CheckText gave them.
    std::ranges::stable_sort(found, {}, &WordCheckResult::start);
    return found;
}

std::shared_ptr<WordMaster::Param> Questions::GetQuestionWord(int32_t length) {
    constexpr int32_t kTries = 500, kCommon = 10;  // of the longest words, one in thirty is known to everybody
    WordLogic& logic = *Util::Context::data().WordLogicInstance();
    logic.CreateAxisWordDictionary(length, true, true);  // once for each length, and mostly before the game
    std::vector<int32_t>& asked = askedQuestionIdDictionary[length];
    std::shared_ptr<WordMaster::Param> word, known;
    // Stops at the first new word that is common enough, otherwise keeps the most frequent one of
    // all tries. Frequencies 3, 7 and 12 in turn replace each other, and 12 ends the loop.
    for (int32_t i = 0; i < kTries && (!word || word->frequency < kCommon); ++i) {
        const auto drawn = logic.GetAxisWord(length, LotteryQuestionPattern(), asked);
        if (!drawn || drawn->is_disable != 0) continue;
        // A word asked before is only remembered as a way out, for when the tries bring no new
        // one.
        if (Has(asked, drawn->id)) {
            known = drawn;
        } else if (!word || drawn->frequency > word->frequency) {
            word = drawn;
        }
    }
    if (!word) return known;
    asked.push_back(word->id);
    return word;
}

std::vector<int32_t> Questions::CreateBlankIndexList(std::u16string_view word, int32_t count) {
    const auto length = static_cast<int32_t>(word.size());
    std::vector<int32_t> blanks, kept;
    const auto isShort = [&] { return static_cast<int32_t>(blanks.size()) < count; };
    // The blank goes before the linking letter, not on it, and that letter is kept visible as a
    // hint. In きょうしつ, if ょ has an entry and the word is shorter than maxLength, place 0 becomes
    // blank while 1 and 2 are kept; う is passed over because it follows ょ.
    for (const auto& [letter, before] : KanaUtil::axisCharacterDictionary) {
        const bool isSmallY = Has(kSmallY, letter);
        if (!isSmallY && !Has(std::u16string_view(u"いうん"), letter)) continue;
        for (const int32_t place : SearchCharacterIndex(word, letter)) {
            if (!isShort() || Has(blanks, place - 1)) continue;
            if (!isSmallY && Has(kSmallY, word[static_cast<size_t>(place - 1)])) continue;
            if (!isSmallY || length < WordMaster::maxLength) kept.push_back(place);
            if (isSmallY) kept.push_back(place + 1);
            blanks.push_back(place - 1);
        }
    }
    // Fills up from the left, sparing kept letters and places with two blanks close by. If that
    // isn't enough, the kept letters are given up for another pass. A pass that adds nothing with
    // none left to give up ends the loop, so the list can be shorter than count. For きょうしつ with
    // two blanks, this adds 3 to the 0 from above.
    while (isShort()) {
        const size_t before = blanks.size();
        for (int32_t place = 0; place < length && isShort(); ++place) {
            if (Has(blanks, place) || Has(kept, place) || CountNeighbours(blanks, place) >= 2) continue;
            blanks.push_back(place);
        }
        if (blanks.size() == before && kept.empty()) break;
        kept.clear();
    }
    return blanks;
}

std::u16string Questions::SetCandidateCharacter(std::u16string_view word, const std::vector<int32_t>& blanks,
                                                int32_t place) {
    constexpr size_t MAX_CONNECTING_COUNT = 2, kOffered = 4;
    const auto at = static_cast<size_t>(place);
    const char16_t before = at == 0 ? u'\0' : word[at - 1];
    const char16_t after = at + 1 == word.size() ? u'\0' : word[at + 1];
    const auto draw = [](size_t count) { return static_cast<size_t>(DrawBelow(count)); };

    std::u16string offered{word[at]};
    // The letter after the place decides if it can be seen or if the place opens the word;
    // otherwise the one before it does.
    std::u16string source = !before || (after && !Has(blanks, place + 1))
                                ? EntryOf(KanaUtil::axisCharacterDictionary, after)
                                : EntryOf(KanaUtil::connectingCharacterDictionary, before);
    // Adds up to two linking letters to the right one. Each drawn letter leaves the source, so a
    // short or empty source ends the loop as well.
    while (!source.empty() && offered.size() <= MAX_CONNECTING_COUNT) {
        const size_t drawn = draw(source.size());
        if (!Has(offered, source[drawn])) offered += source[drawn];
        source.erase(drawn, 1);
    }
    const auto& hiraganas = KanaUtil::connectingCharacterDictionary;
    // Fills up to four from the whole table. Nothing else ends this loop, so the table has to hold
    // enough letters that pass CanStand.
    while (offered.size() < kOffered) {
        const char16_t letter = hiraganas[draw(hiraganas.size())].first;
        if (!Has(offered, letter) && CanStand(letter, before, after, place)) offered += letter;
    }
    // The right letter was put in first, so without this it would be offered first each time.
    std::ranges::shuffle(offered, Chance());
    return offered;
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
