#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Ivra::Util::WordDictionary {

// One dictionary file as the game server describes it, or as it was described when it was downloaded. Times are
// milliseconds since 1970 (UTC); 0 or less is no limit.
struct WordDictionaryHashData {
    int32_t id = 0;
    std::string name;  // of the file
    std::string hash;  // the server's mark of the content: only compared
    int32_t version = 0;
    std::string url;
    int64_t start_ts = 0;
    int64_t end_ts = 0;

    // Set by CalcDisableFlag: 0 valid, 2 not started yet, 1 ended, with the time in question as text.
    int32_t disableFlag = 0;
    std::shared_ptr<const std::string> startTsStr;
    std::shared_ptr<const std::string> endTsStr;

    WordDictionaryHashData() = default;
    // One line of the hash list. What is missing or no number reads as 0 or empty.
    explicit WordDictionaryHashData(std::string_view line);
    std::string LineString() const;

    // Whether `local`, read from the hash list, describes the same content with the same validity.
    bool IsEqualsData(const WordDictionaryHashData& local) const;

    // Whether the dictionary is valid at a time; at the present time when that is 0.
    void CalcDisableFlag(int64_t dictionaryTime);

    // The local copy. Nothing when the name could lead out of the folder or would not fit into the hash list.
    std::optional<std::filesystem::path> PathIn(const std::filesystem::path& folder) const;
};

}  // namespace Ivra::Util::WordDictionary
