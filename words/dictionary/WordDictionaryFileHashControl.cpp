/*
 * Compares the dictionary files on the device with what the server offers and works out which must
 * be fetched. A check reads the hash list, asks the server, deletes files that no longer match and
 * gives the downloads to the caller's callback. The caller then adds the files that arrived with
 * AddSaveData and writes them with SaveLocalFile. _localHashDatas holds what was read from the
 * list on disk, while _savehashDatas gathers what goes into it next.
 */
#include "words/dictionary/WordDictionaryFileHashControl.h"

#include <algorithm>
#include <system_error>
#include <utility>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace Ivra::Util::WordDictionary {

namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

template <class List>
auto FindById(List& list, int32_t id) {
    return std::ranges::find(list, id, &WordDictionaryHashData::id);
}

// Each id counts once: the first entry stays.
void AddHashData(WordDictionaryFileHashControl::List& list, const WordDictionaryHashData& entry) {
    if (FindById(list, entry.id) == list.end()) list.push_back(entry);
}

void DeleteFile(const std::filesystem::path& folder, const WordDictionaryHashData& entry) {
    std::error_code error;
    if (const auto path = entry.PathIn(folder)) std::filesystem::remove(*path, error);
    if (error) Engine::Log::Fault("can't delete the dictionary " + entry.name + ": " + error.message());
}

bool HasFile(const std::filesystem::path& folder, const WordDictionaryHashData& entry) {
    std::error_code error;
    const auto path = entry.PathIn(folder);
    return path && std::filesystem::exists(*path, error);
}

}  // namespace

void WordDictionaryFileHashControl::FileHashCheck(const std::filesystem::path& folder, int64_t dictionaryTime,
                                                  Checked finished) {
    _dictionaryTime = dictionaryTime;
    _finishCallback = std::move(finished);
    LoadLocalFile(folder);
    // The files already present join the save data, or the first save after a download would drop
    // them from the list.
    AddSaveData(_localHashDatas.value_or(List()));
    // Replacing the token frees the old one, so the weak pointer held by an earlier request
    // expires and its late answer is ignored.
    _check = std::make_shared<int>();
    WordDictionaryServices::current.requestDictionaryList(
        [this, folder, check = std::weak_ptr(_check)](const WordDictionaryServices::ListAnswer& response) {
            if (!check.expired()) ResponseGetDictionaryList(folder, response);
        });
}

void WordDictionaryFileHashControl::LoadLocalFile(const std::filesystem::path& folder) {
    _localHashDatas.emplace();
    const std::filesystem::path path = folder / FILE_NAME;
    std::error_code error;
    // A missing file means an empty list, whereas one that can't be read leaves no list at all.
    if (!std::filesystem::exists(path, error) && !error) return;
    const auto text = Engine::Files::ReadWhole(path);
    if (!text) {
        Engine::Log::Fault("can't read the list of dictionaries " + path.string());
        _localHashDatas.reset();
        return;
    }
    std::string_view rest = *text;
    if (rest.starts_with(kByteOrderMark)) rest.remove_prefix(kByteOrderMark.size());
    while (!rest.empty()) {
        // Without a line break find gives npos, which becomes the size of the rest, so a last line
        // that is not terminated still counts.
        const size_t end = std::min(rest.find('\n'), rest.size());
        AddHashData(*_localHashDatas, WordDictionaryHashData(rest.substr(0, end)));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
}

void WordDictionaryFileHashControl::AddSaveData(const List& entries) {
    for (const WordDictionaryHashData& entry : entries) {
        const auto known = FindById(_savehashDatas, entry.id);
        if (known != _savehashDatas.end()) {
            *known = entry;
        } else {
            _savehashDatas.push_back(entry);
        }
    }
}

void WordDictionaryFileHashControl::SaveLocalFile(const std::filesystem::path& folder) {
    if (_savehashDatas.empty()) return;
    std::ranges::sort(_savehashDatas, {}, &WordDictionaryHashData::id);
    std::string text(kByteOrderMark);
    for (const WordDictionaryHashData& entry : _savehashDatas) text += entry.LineString() + '\n';
    if (!Engine::Files::WriteWhole(folder / FILE_NAME, text)) {
        Engine::Log::Fault("can't write the list of dictionaries in " + folder.string());
    }
    LoadLocalFile(folder);
}

void WordDictionaryFileHashControl::ResponseGetDictionaryList(const std::filesystem::path& folder,
                                                              const WordDictionaryServices::ListAnswer& response) {
    _check = nullptr;
    // Taken out before it is called, since the callback may start another check, which sets a new
    // one.
    const Checked finished = std::exchange(_finishCallback, nullptr);
    if (!response.isSuccess) {
        finished(std::nullopt);
        return;
    }
    List downloads;
    if (response.dictionary_list) {
        List offered = *response.dictionary_list;
        // The flags must be set before DeleteOutdated compares them: an entry stored with flag 2
        // whose start has since passed now gets 0, so its file counts as changed and is fetched
        // again.
        for (WordDictionaryHashData& entry : offered) entry.CalcDisableFlag(_dictionaryTime);
        DeleteOutdated(folder, offered);
        const List kept = _localHashDatas.value_or(List());
        for (const WordDictionaryHashData& entry : offered) {
            const auto local = FindById(kept, entry.id);
            // A listed file may be gone, for instance because a load job could not decode it and
            // deleted it.
            if (local == kept.end() || !HasFile(folder, *local)) AddHashData(downloads, entry);
        }
    }
    finished(std::move(downloads));
}

// The hash list forgets them at once: if the game ends before all new files are there, these must not be taken for the
// former ones.
void WordDictionaryFileHashControl::DeleteOutdated(const std::filesystem::path& folder, const List& offered) {
    // Without a list it is unknown which files are outdated, so nothing is deleted here and all
    // offered ids are fetched.
    if (!_localHashDatas) return;
    const size_t deleted = std::erase_if(*_localHashDatas, [&](const WordDictionaryHashData& local) {
        const auto entry = FindById(offered, local.id);
        const bool isOutdated = entry == offered.end() || !entry->IsEqualsData(local);
        if (isOutdated) DeleteFile(folder, local);
        return isOutdated;
    });
    if (deleted == 0) return;
    // Otherwise the next save would bring the deleted entries back.
    _savehashDatas = *_localHashDatas;
    // SaveLocalFile writes nothing when there are no entries, so the old list has to be removed
    // instead.
    if (!_savehashDatas.empty()) return SaveLocalFile(folder);
    std::error_code error;
    std::filesystem::remove(folder / FILE_NAME, error);
    if (error) Engine::Log::Fault("can't delete the list of dictionaries: " + error.message());
}

void WordDictionaryFileHashControl::Dispose() {
    _localHashDatas.reset();
    _savehashDatas.clear();
    _finishCallback = nullptr;
    _check = nullptr;
}

}  // namespace Ivra::Util::WordDictionary
