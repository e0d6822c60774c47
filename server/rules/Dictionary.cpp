#include "server/rules/Dictionary.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <stdexcept>

#include "engine/base/Files.h"
#include "words/dictionary/WordMessage.h"

const std::vector<WordMaster::Param>& Dictionary::Words(const std::filesystem::path& folder) {
    static std::map<std::filesystem::path, std::vector<WordMaster::Param>> known;  // one call at a time reads here
    std::vector<WordMaster::Param>& words = known[folder];
    if (!words.empty() || !std::filesystem::exists(folder)) return words;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".msgpack") continue;
        const auto file = Engine::Files::ReadWhole(entry.path());
        if (!file) throw std::runtime_error("can't read " + entry.path().string());
        std::ranges::move(Ivra::Util::WordDictionary::WordMessageFormatter::Deserialize(*file), std::back_inserter(words));
    }
    std::ranges::sort(words, {}, &WordMaster::Param::id);
    return words;
}

const WordMaster::Param* Dictionary::Find(const std::filesystem::path& folder, int64_t id) {
    const auto& words = Words(folder);
    const auto found = std::ranges::lower_bound(words, id, {}, &WordMaster::Param::id);
    return found != words.end() && found->id == id ? &*found : nullptr;
}
