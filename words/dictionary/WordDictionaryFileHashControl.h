#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <vector>

#include "words/dictionary/WordDictionaryServices.h"

namespace Ivra::Util::WordDictionary {

// Knows which dictionary files are on the device (the hash list beside them says so) and finds out from the game server
// which must be fetched. Files that the server no longer lists, or lists differently, are deleted on the way.
class WordDictionaryFileHashControl {
public:
    static constexpr const char* FILE_NAME = "wordmaster_hashlist.txt";

    using List = std::vector<WordDictionaryHashData>;
    // Gets what must be downloaded; nothing at all when the server could not be asked.
    using Checked = std::function<void(std::optional<List>)>;

    // Validity is judged at `dictionaryTime`.
    void FileHashCheck(const std::filesystem::path& folder, int64_t dictionaryTime, Checked finished);

    // The files on the device; nothing at all when the hash list can't be read.
    const std::optional<List>& LocalHashDatas() const { return _localHashDatas; }
    void LoadLocalFile(const std::filesystem::path& folder);

    // What the next SaveLocalFile writes, an entry for each id.
    void AddSaveData(const List& entries);
    void SaveLocalFile(const std::filesystem::path& folder);

    void Dispose();

private:
    void ResponseGetDictionaryList(const std::filesystem::path& folder,
                                   const WordDictionaryServices::ListAnswer& response);
    void DeleteOutdated(const std::filesystem::path& folder, const List& offered);

    std::optional<List> _localHashDatas;
    List _savehashDatas;
    int64_t _dictionaryTime = 0;
    Checked _finishCallback;
    std::shared_ptr<int> _check;  // the running one; an answer to an older one is dropped
};

}  // namespace Ivra::Util::WordDictionary
