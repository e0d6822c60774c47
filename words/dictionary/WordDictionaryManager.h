#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Routine.h"
#include "words/dictionary/WordDictionaryDownloadControl.h"
#include "words/dictionary/WordDictionaryFileHashControl.h"
#include "words/dictionary/WordDictionaryMspPackControl.h"
#include "words/facts/WordMaster.h"

namespace Ivra::Util::WordDictionary {

// Keeps the word dictionaries current and loaded. Work goes in runs, which take several frames: check with the server,
// fetch what is missing, read all files. Whoever starts a run first waits for the last one to end (IsExecute). A run
// that can't be finished ends in a dialog from which the game starts anew.
//
// The application's context makes the one manager at its first use and keeps it.
class WordDictionaryManager {
public:
    static constexpr const char* FILE_DIRECTORY = "/WordMaster";
    static constexpr int32_t RETRY_MAX = 3;

    using Finished = std::function<void()>;

    WordDictionaryManager() = default;
    WordDictionaryManager(const WordDictionaryManager&) = delete;
    WordDictionaryManager& operator=(const WordDictionaryManager&) = delete;

    // Gets ready for the first run and makes the word logic forget its words. False when that was done before.
    bool Initialize();
    // Checks, fetches and reads the dictionaries as they are now.
    void LoadWordMaster(Finished finished = {});
    // Checks again; what is loaded stays when nothing has changed.
    void CheckWordMaster(Finished finished = {});
    // Reads the files again as they count at `dictionaryTime`. The server is asked only when the last run has failed:
    // some may be missing.
    void Reload(int64_t dictionaryTime, Finished finished = {});

    bool IsExecute() const { return _isExecute; }
    // The last run replaced the words.
    bool IsUpdate() const { return _isUpdate; }
    // The last run ended in the restart dialog.
    bool IsErrorDialog() const { return _isErrorDialog; }
    // Its message is a key of the text table.
    void ShowForceErrorDialog(const char* message = "error_connect_msg");

    // The time of the dictionaries that count, in milliseconds since 1970; a resumed battle sets that of its beginning,
    // together with IsSuspendResume, and the next check of the word logic reloads accordingly.
    int64_t DictinaryTime() const { return _dictionaryTime; }
    void SetDictinaryTime(int64_t time) { _dictionaryTime = time; }
    bool IsSuspendResume() const { return _isSuspendResume; }
    void SetIsSuspendResume(bool isResumed) { _isSuspendResume = isResumed; }

    // The loaded words; nothing while there are none.
    std::shared_ptr<WordMaster> GetWordMaster() const;
    // One word by its id, whether or not the word logic is ready.
    std::shared_ptr<WordMaster::Param> GetWordMasterParamForce(int32_t id) const;

    // Takes words out of the loaded dictionary. Who holds them keeps them.
    void DeleteWordMasterByWordIds(const std::vector<int32_t>& ids);

    static void DeleteFileAll();
    static std::filesystem::path GetFilePath();
    static void HandleLog(std::string_view message);
    void Dispose();

private:
    bool CheckInitialized() const;
    bool StartRun(Finished finished);
    void CheckFiles(void (WordDictionaryManager::*next)(std::optional<WordDictionaryFileHashControl::List>));
    void FileHashCheckCallBackLoadOrDownload(std::optional<WordDictionaryFileHashControl::List> downloads);
    void FileHashCheckCallBack(std::optional<WordDictionaryFileHashControl::List> downloads);
    void FileDownload(const WordDictionaryFileHashControl::List& entries);
    void FileDownloadCallback(const WordDictionaryFileHashControl::List& successes,
                              const WordDictionaryFileHashControl::List& retries);
    void FileLoad();
    static Engine::Routine FileLoadRoutine(WordDictionaryManager* manager, std::weak_ptr<const int> run,
                                           Engine::Component* runner);
    void Finish();
    static Engine::Routine Restart();

    std::shared_ptr<WordMaster> _wordMaster;
    WordDictionaryFileHashControl _fileHashControl;
    WordDictionaryDownloadControl _downloadControl;
    WordDictionaryMspPackControl _msgpackControl;
    bool _isInitialized = false;
    bool _isExecute = false;
    bool _isUpdate = false;
    bool _isErrorDialog = false;
    int32_t _retryCount = 0;
    Finished _finishCallback;
    int64_t _dictionaryTime = 0;
    bool _isSuspendResume = false;
    std::shared_ptr<const int> _run;  // the present one; what is left of an earlier run does nothing any more
};

}  // namespace Ivra::Util::WordDictionary
