#include <algorithm>

#include "api/setting/Setting.h"
#include "engine/base/Utf.h"
#include "server/Call.h"
#include "server/rules/Dictionary.h"

// The words that a player has formed, for his word dictionary.

using namespace Ivra;

namespace {

enum Pattern : int64_t { Beginning = 1, Ending = 2 };  // any other: anywhere

// A '*' in the search word stands for any letter.
bool Matches(const std::u16string& word, const std::u16string& search, int64_t pattern) {
    if (search.size() > word.size()) return false;
    const size_t last = word.size() - search.size();
    const size_t from = pattern == Ending ? last : 0, to = pattern == Beginning ? 0 : last;
    for (size_t at = from; at <= to; ++at) {
        if (std::equal(search.begin(), search.end(), word.begin() + static_cast<std::ptrdiff_t>(at),
                       [](char16_t sought, char16_t letter) { return sought == u'*' || sought == letter; }))
            return true;
    }
    return false;
}

Json GetUserWordList(PlayerCall& call) {
    constexpr size_t kMost = 30000;  // that a list holds
    const std::u16string search = Engine::ToUtf16(call.form.Text("search_word"));
    const int64_t pattern = call.form.Number("matching_pattern");
    const std::vector<int64_t> lengths = call.form.Numbers("length"), themes = call.form.Numbers("theme_no");
    const auto isWanted = [](const std::vector<int64_t>& wanted, int64_t value) {
        return wanted.empty() || std::ranges::find(wanted, value) != wanted.end();
    };

    Dictionary::ReplaceGoneWords(call.server.dictionary, call.player.words);
    Http::Setting::GetUserWordListResponse answer;
    answer.total_released_count = static_cast<int32_t>(call.player.words.size());
    for (const int32_t id : call.player.words) {
        const auto* const word = Dictionary::Find(call.server.dictionary, id);
        if (!word) continue;
        const std::u16string letters = Engine::ToUtf16(word->text);
        const bool hasTheme = themes.empty() || std::ranges::any_of(word->theme_no, [&](int32_t theme) {
                                  return std::ranges::find(themes, theme) != themes.end();
                              });
        if (!hasTheme || !isWanted(lengths, std::ssize(letters)) || !Matches(letters, search, pattern)) continue;
        answer.word_items.push_back(std::make_shared<Http::User::WordItem>(Http::User::WordItem{id, word->text}));
    }
    std::ranges::stable_sort(
        answer.word_items, {}, [](const auto& item) -> const auto& { return item->word; });
    answer.is_limit = answer.word_items.size() > kMost;
    if (answer.is_limit) answer.word_items.resize(kMost);
    return ToAnswer(answer);
}
ANSWER("GetUserWordList.do", GetUserWordList)

}  // namespace
