#include "server/rules/Dictionary.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <stdexcept>

#include "engine/base/Files.h"
#include "framework/net/json/Records.h"
#include "words/dictionary/WordMessage.h"

namespace {

struct GoneWord {
    int32_t id{}, successor{};
    RECORD(GoneWord, id, successor)
};

const std::vector<GoneWord>& GoneWords(const std::filesystem::path& folder) {
    static std::map<std::filesystem::path, std::vector<GoneWord>> known;  // one call at a time reads here
    const auto [words, isNew] = known.try_emplace(folder);
    if (!isNew) return words->second;
    if (const auto table = Engine::Files::ReadWhole(folder / "gone.json"))
        words->second = ZLKIT::Common::Json::ReadRows<GoneWord>(*table);
    return words->second;
}

}  // namespace

const std::vector<WordMaster::Param>& Dictionary::Words(const std::filesystem::path& folder) {
    static std::map<std::filesystem::path, std::vector<WordMaster::Param>> known;  // one call at a time reads here
    std::vector<WordMaster::Param>& words = known[folder];
    if (!words.empty() || !std::filesystem::exists(folder)) return words;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".msgpack") continue;
        const auto file = Engine::Files::ReadWhole(entry.path());
        if (!file) throw std::runtime_error("can't read " + entry.path().string());
        std::ranges::move(Ivra::Util::WordDictionary::WordMessageFormatter::Deserialize(*file),
                          std::back_inserter(words));
    }
    std::ranges::sort(words, {}, &WordMaster::Param::id);
    return words;
}

const WordMaster::Param* Dictionary::Find(const std::filesystem::path& folder, int64_t id) {
    const auto& words = Words(folder);
    const auto found = std::ranges::lower_bound(words, id, {}, &WordMaster::Param::id);
    return found != words.end() && found->id == id ? &*found : nullptr;
}

int64_t Dictionary::PresentId(const std::filesystem::path& folder, int64_t id) {
    const std::vector<GoneWord>& gone = GoneWords(folder);
    const auto word = std::ranges::find(gone, id, &GoneWord::id);
    return word == gone.end() ? id : word->successor;
}

void Dictionary::ReplaceGoneWords(const std::filesystem::path& folder, std::vector<int32_t>& ids) {
    for (const GoneWord& word : GoneWords(folder)) {
        const auto place = std::ranges::lower_bound(ids, word.id);
        if (place == ids.end() || *place != word.id || std::ranges::binary_search(ids, word.successor)) continue;
        *place = word.successor;
        std::ranges::sort(ids);
    }
}
