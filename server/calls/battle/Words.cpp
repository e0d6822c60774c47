#include "server/calls/battle/Words.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/base/Files.h"
#include "words/dictionary/WordMessage.h"

namespace {

// The ids of all words, in their order.
const std::vector<int32_t>& WordsOfDictionary(const std::filesystem::path& folder) {
    static std::map<std::filesystem::path, std::vector<int32_t>> known;  // one call at a time reads here
    std::vector<int32_t>& ids = known[folder];
    if (!ids.empty() || !std::filesystem::exists(folder)) return ids;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".msgpack") continue;
        const auto file = Engine::Files::ReadWhole(entry.path());
        if (!file) throw std::runtime_error("can't read " + entry.path().string());
        for (const auto& word : Ivra::Util::WordDictionary::WordMessageFormatter::Deserialize(*file))
            ids.push_back(word.id);
    }
    std::ranges::sort(ids);
    return ids;
}

}  // namespace

FormedWords FormedWords::Of(const PlayerCall& call) {
    constexpr int64_t kMostInARow = 21;  // stretches of two letters or more among seven
    constexpr int64_t kMostTurns = 50;  // as many words as no real battle has, however long it is
    const std::vector<int64_t> reported = call.form.Numbers("words"), counts = call.form.Numbers("words_count");
    // The turn that won the battle may not have ended.
    const int64_t most = kMostInARow * std::clamp<int64_t>(call.form.Number("clear_turn") + 1, 1, kMostTurns);
    if (reported.size() != counts.size() || std::ssize(reported) > most) throw std::invalid_argument("words");

    const std::vector<int32_t>& dictionary = WordsOfDictionary(call.server.dictionary);
    FormedWords words;
    std::set<int64_t> seen;
    for (size_t i = 0; i < reported.size(); ++i) {
        if (counts[i] < 1 || !seen.insert(reported[i]).second) throw std::invalid_argument("words");
        if (!std::ranges::binary_search(dictionary, reported[i])) continue;
        words.ids.push_back(static_cast<int32_t>(reported[i]));
        words.count += std::min(counts[i], most);
    }
    return words;
}
