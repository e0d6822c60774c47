#include "server/calls/battle/Words.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "server/rules/Dictionary.h"

FormedWords FormedWords::Of(const PlayerCall& call) {
    constexpr int64_t kMostInARow = 21;  // stretches of two letters or more among seven
    constexpr int64_t kMostTurns = 50;   // as many words as no real battle has, however long it is
    const std::vector<int64_t> reported = call.form.Numbers("words"), counts = call.form.Numbers("words_count");
    // The turn that won the battle may not have ended.
    const int64_t most = kMostInARow * std::clamp<int64_t>(call.form.Number("clear_turn") + 1, 1, kMostTurns);
    if (reported.size() != counts.size() || std::ssize(reported) > most) throw std::invalid_argument("words");

    FormedWords words;
    std::set<int64_t> seen;
    for (size_t i = 0; i < reported.size(); ++i) {
        if (counts[i] < 1 || !seen.insert(reported[i]).second) throw std::invalid_argument("words");
        // A battle that was taken up again may have begun with an older dictionary.
        const auto* const word =
            Dictionary::Find(call.server.dictionary, Dictionary::PresentId(call.server.dictionary, reported[i]));
        if (!word) continue;
        if (std::ranges::find(words.ids, word->id) == words.ids.end()) words.ids.push_back(word->id);
        words.count += std::min(counts[i], most);
    }
    return words;
}
