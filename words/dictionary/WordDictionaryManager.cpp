/*
 * Drives a run from the check with the server through the downloads to the loaded words. StartRun
 * resets the state, CheckFiles asks what is missing, FileDownload repeats until all files are
 * there or the retries are used up, and FileLoad starts the routine that reads and sorts the
 * words. A run ends in Finish, which calls the caller back, or in ShowForceErrorDialog, which
 * drops the callback. Initialize must come before a run, and _run tells a routine whether its run
 * is still the present one.
 */
#include "words/dictionary/WordDictionaryManager.h"

#include <algorithm>
#include <system_error>
#include <utility>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Background.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "words/dictionary/WordDictionaryServices.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Util::WordDictionary {

namespace {

constexpr int32_t kDialogResultCode = -5;

}  // namespace

bool WordDictionaryManager::Initialize() {
    if (_isInitialized) return false;
    _isInitialized = true;
    Dispose();
    // Dispose leaves the time and the resume mark alone, so they are reset here.
    _dictionaryTime = 0;
    _isSuspendResume = false;
    if (WordLogic* logic = WordLogic::Find()) logic->ClearWordMaster();
    return true;
}

bool WordDictionaryManager::CheckInitialized() const {
    if (!_isInitialized) HandleLog("WordDictionaryManager Don't Initialize. Please Call Initialize().");
    return _isInitialized;
}

bool WordDictionaryManager::StartRun(Finished finished) {
    if (!CheckInitialized()) return false;
    // The routine of an earlier run holds a weak pointer to the former token, which expires here
    // and makes it stop at its next test.
    _run = std::make_shared<int>();
    _finishCallback = std::move(finished);
    _isExecute = true;
    _isUpdate = false;
    _isErrorDialog = false;
    _retryCount = 0;
    return true;
}

void WordDictionaryManager::LoadWordMaster(Finished finished) {
    _dictionaryTime = WordDictionaryServices::current.clientTime();
    if (StartRun(std::move(finished))) CheckFiles(&WordDictionaryManager::FileHashCheckCallBackLoadOrDownload);
}

void WordDictionaryManager::CheckWordMaster(Finished finished) {
    _dictionaryTime = WordDictionaryServices::current.clientTime();
    if (StartRun(std::move(finished))) CheckFiles(&WordDictionaryManager::FileHashCheckCallBack);
}

void WordDictionaryManager::Reload(int64_t dictionaryTime, Finished finished) {
    // Read first, because Initialize may clear both and StartRun clears the error mark.
    const bool isResumed = _isSuspendResume, hasFailed = _isErrorDialog;
    const bool isFirst = Initialize();
    _isSuspendResume = isResumed;  // for the end of the resumed battle
    _dictionaryTime = dictionaryTime;
    StartRun(std::move(finished));
    if (isFirst || hasFailed) {
        CheckFiles(&WordDictionaryManager::FileHashCheckCallBackLoadOrDownload);
    } else {
        // GetWordMaster gives nothing until the files have been read for the new time.
        _wordMaster = nullptr;
        FileLoad();
    }
}

void WordDictionaryManager::CheckFiles(
    void (WordDictionaryManager::*next)(std::optional<WordDictionaryFileHashControl::List>)) {
    _fileHashControl.FileHashCheck(GetFilePath(), _dictionaryTime,
                                   [this, next](std::optional<WordDictionaryFileHashControl::List> downloads) {
                                       (this->*next)(std::move(downloads));
                                   });
}

void WordDictionaryManager::FileHashCheckCallBackLoadOrDownload(
    std::optional<WordDictionaryFileHashControl::List> downloads) {
    if (!downloads) {
        ShowForceErrorDialog();
    } else if (downloads->empty()) {
        FileLoad();
    } else {
        FileDownload(*downloads);
    }
}

void WordDictionaryManager::FileHashCheckCallBack(std::optional<WordDictionaryFileHashControl::List> downloads) {
    if (!downloads) {
        ShowForceErrorDialog();
    } else if (!downloads->empty()) {
        _wordMaster = nullptr;
        FileDownload(*downloads);
    } else if (GetWordMaster()) {
        Finish();
    } else {  // an earlier run failed after its files had arrived
        _isUpdate = true;
        FileLoad();
    }
}

void WordDictionaryManager::FileDownload(const WordDictionaryFileHashControl::List& entries) {
    _isUpdate = true;
    _downloadControl.DownloadFiles(
        *WordDictionaryServices::current.routineHost(), entries, GetFilePath(),
        [this](const auto& successes, const auto& retries) { FileDownloadCallback(successes, retries); });
}

void WordDictionaryManager::FileDownloadCallback(const WordDictionaryFileHashControl::List& successes,
                                                 const WordDictionaryFileHashControl::List& retries) {
    // Saved after each round, even an incomplete one, so that files that did arrive are not
    // fetched again after a restart.
    _fileHashControl.AddSaveData(successes);
    _fileHashControl.SaveLocalFile(GetFilePath());
    if (retries.empty()) {
        FileLoad();
    } else if (_retryCount >= RETRY_MAX) {
        ShowForceErrorDialog();
    } else {
        ++_retryCount;
        FileDownload(retries);
    }
}

void WordDictionaryManager::FileLoad() {
    const auto& files = _fileHashControl.LocalHashDatas();
    // Reached with no files when the server lists none, or when the hash list can't be read back;
    // neither leaves anything to play with.
    if (!files || files->empty()) {
        ShowForceErrorDialog();
        return;
    }
    _msgpackControl.SetUp(*files, GetFilePath(), _dictionaryTime);
    Engine::Component* runner = WordDictionaryServices::current.routineHost();
    runner->StartRoutine(FileLoadRoutine(this, _run, runner));
}

Engine::Routine WordDictionaryManager::FileLoadRoutine(WordDictionaryManager* manager, std::weak_ptr<const int> run,
                                                       Engine::Component* runner) {
    co_await manager->_msgpackControl.LoadAsync(runner);
    // Tested before the load control is touched again, since by now its jobs may belong to a newer
    // run.
    if (run.expired()) co_return;
    const std::vector<std::string> errors = manager->_msgpackControl.GetErrors();
    // The words are shared with the background work, which keeps them alive even if this routine
    // is dropped while it waits.
    const auto words =
        std::make_shared<std::vector<std::vector<WordMaster::Param>>>(manager->_msgpackControl.GetWordMasterParams());
    manager->_msgpackControl.Dispose();
    // One failed file fails the whole run, so a partial dictionary is never put in place here.
    if (!errors.empty()) {
        for (const std::string& error : errors) HandleLog(error);
        co_return manager->ShowForceErrorDialog("dictionary_damaged_msg");
    }
    Engine::Background<std::shared_ptr<WordMaster>> sorting(
        [words] { return std::make_shared<WordMaster>(std::move(*words)); });
    while (!sorting.IsDone()) co_await Engine::NextFrame{};
    if (run.expired()) co_return;
    // Set before Finish, so that the callback already finds the new words.
    manager->_wordMaster = sorting.Take();
    manager->Finish();
}

void WordDictionaryManager::Finish() {
    _isExecute = false;
    // The member is emptied before the call, so a callback that starts the next run does not lose
    // the one it sets.
    if (const Finished finished = std::exchange(_finishCallback, nullptr)) finished();
}

void WordDictionaryManager::ShowForceErrorDialog(const char* message) {
    _isExecute = false;
    _isErrorDialog = true;
    // The caller is not called back after a failure; IsErrorDialog tells of it.
    _finishCallback = nullptr;
    using ZLKIT::Text::Manager;
    WordDictionaryServices::current.showErrorDialog(
        Manager::GetText("error_connect_title"), Manager::GetText(message), kDialogResultCode,
        [] { WordDictionaryServices::current.routineHost()->StartRoutine(Restart()); });
}

Engine::Routine WordDictionaryManager::Restart() {
    // The scene changes a frame later, not within the dialog's own callback.
    co_await Engine::NextFrame{};
    ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
    WordDictionaryServices::current.forgetSession();
}

std::shared_ptr<WordMaster> WordDictionaryManager::GetWordMaster() const {
    // A dictionary without words counts as none, so CheckWordMaster reads the files again in that
    // case.
    return _wordMaster && _wordMaster->WordCount() > 0 ? _wordMaster : nullptr;
}

std::shared_ptr<WordMaster::Param> WordDictionaryManager::GetWordMasterParamForce(int32_t id) const {
    // Id 40'000'123 gives 4, so its word is sought in the list at index 4 - minLength. Ids outside
    // the range of lists find nothing.
    const int32_t list = id / 10'000'000 - WordMaster::minLength;  // ids tell the length of the reading
    if (!_wordMaster || list < 0 || list >= static_cast<int32_t>(_wordMaster->parray.size())) return nullptr;
    WordMaster::Param* word = _wordMaster->parray[list].Find(id);
    // The result points at the word but shares ownership of the whole dictionary, so it stays
    // valid after _wordMaster is replaced.
    return word ? std::shared_ptr<WordMaster::Param>(_wordMaster, word) : nullptr;
}

void WordDictionaryManager::DeleteWordMasterByWordIds(const std::vector<int32_t>& ids) {
    if (!CheckInitialized() || !_wordMaster) return;
    // The remaining words are copied into a new dictionary instead of being erased from the
    // present one, which others may still hold. One list is enough, as the constructor is given
    // all words together.
    std::vector<std::vector<WordMaster::Param>> kept(1);
    for (const WordMaster::Params& params : _wordMaster->parray) {
        for (const WordMaster::Param* word : params.list) {
            if (std::ranges::find(ids, word->id) == ids.end()) kept.front().push_back(*word);
        }
    }
    _wordMaster = std::make_shared<WordMaster>(std::move(kept));
}

void WordDictionaryManager::DeleteFileAll() {
    std::error_code error;
    std::filesystem::remove_all(GetFilePath(), error);
    if (error) HandleLog("can't delete the dictionaries: " + error.message());
}

std::filesystem::path WordDictionaryManager::GetFilePath() {
    // Joined as text because FILE_DIRECTORY starts with a slash: the path operator / would take it
    // as an absolute path and discard the data folder.
    return Engine::Files::DataFolder().string() + FILE_DIRECTORY;
}

void WordDictionaryManager::HandleLog(std::string_view message) { Engine::Log::Fault(message); }

void WordDictionaryManager::Dispose() {
    // Ends a routine still under way at its next test. _isInitialized stays set, so a later
    // Initialize returns false and resets nothing.
    _run = nullptr;
    _fileHashControl.Dispose();
    _downloadControl.Dispose();
    _msgpackControl.Dispose();
    _isExecute = _isUpdate = _isErrorDialog = false;
    _retryCount = 0;
    _finishCallback = nullptr;
    _wordMaster = nullptr;
}

}  // namespace Ivra::Util::WordDictionary
