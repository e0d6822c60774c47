#include "server/rules/Dictionary.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <stdexcept>

#include "engine/base/Files.h"
#include "framework/net/json/Records.h"
#include "words/dictionary/WordMessage.h"

namespace {

struct Twin {
    int32_t id{}, same_as{};
    RECORD(Twin, id, same_as)
};

const std::vector<Twin>& Twins(const std::filesystem::path& folder) {
    static std::map<std::filesystem::path, std::vector<Twin>> known;  // one call at a time reads here
    const auto [twins, isNew] = known.try_emplace(folder);
    if (!isNew) return twins->second;
    if (const auto table = Engine::Files::ReadWhole(folder / "twins.json"))
        twins->second = ZLKIT::Common::Json::ReadRows<Twin>(*table);
    return twins->second;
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

int64_t Dictionary::PresentId(const std::filesystem::path& folder, int64_t id) {
    const std::vector<Twin>& twins = Twins(folder);
    const auto twin = std::ranges::find(twins, id, &Twin::id);
    return twin == twins.end() ? id : twin->same_as;
}

void Dictionary::ReplaceTwins(const std::filesystem::path& folder, std::vector<int32_t>& ids) {
    for (const Twin& twin : Twins(folder)) {
        const auto place = std::ranges::lower_bound(ids, twin.id);
        if (place == ids.end() || *place != twin.id || std::ranges::binary_search(ids, twin.same_as)) continue;
        *place = twin.same_as;
        std::ranges::sort(ids);
    }
}
