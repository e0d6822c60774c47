/*
 * Reads dictionary files into lists of words, one job for each entry. SetUp makes the jobs,
 * LoadAsync spreads them over frames with the reading itself in the background, and LoadFolder
 * does the same work within one call. Results stay in the jobs until GetErrors and
 * GetWordMasterParams collect them, which must happen after loading and before Dispose or another
 * SetUp.
 */
#include "words/dictionary/WordDictionaryMspPackControl.h"

#include <algorithm>
#include <stdexcept>
#include <system_error>

#include "engine/base/Files.h"
#include "engine/frame/Background.h"
#include "words/dictionary/WordDictionaryFileHashControl.h"
#include "words/dictionary/WordMessage.h"

namespace Ivra::Util::WordDictionary {

using State = WordDictionaryLoadJob::State;

Engine::Routine WordDictionaryLoadJob::Execute(std::shared_ptr<WordDictionaryLoadJob> job) {
    job->_state = State::Execute;
    Engine::Background<State> reading([job] { return job->Read(); });
    do {
        co_await Engine::NextFrame{};
    } while (!reading.IsDone());
    // The state is set here and not by the background work, so a job counts as finished only once
    // its words and error text are complete.
    job->_state = reading.Take();
}

WordDictionaryLoadJob::State WordDictionaryLoadJob::Read() {
    const auto path = _hashData.PathIn(_folder);
    std::error_code error;
    if (!path || !std::filesystem::exists(*path, error)) {
        _exception = "path[" + (_folder / _hashData.name).string() + "] is not found.";
        return State::Error;
    }
    const auto file = Engine::Files::ReadWhole(*path);
    if (!file) {
        _exception = "can't read the dictionary " + path->string();
        return State::Error;
    }
    try {
        _wordMasterParams = WordMessageFormatter::Deserialize(*file);
        for (WordMaster::Param& word : _wordMasterParams) {
            // A mark in the word itself goes before that of the file: 1 stays 1 whatever the
            // file's flag, while 0 takes the flag, for example 2 before the start.
            if (word.is_disable == 0) word.is_disable = _hashData.disableFlag;
            word.fileDisable = word.is_disable;
            word.start_ts = _hashData.startTsStr;
            word.end_ts = _hashData.endTsStr;
        }
        return State::Success;
    } catch (const std::exception& damage) {
        _exception = path->string() + ": " + damage.what();
        // The hash list still names the file, but the next check finds it missing and fetches it
        // again. A file that merely could not be read is kept.
        std::filesystem::remove(*path, error);
        return State::Error;
    }
}

void WordDictionaryMspPackControl::SetUp(List entries, const std::filesystem::path& folder, int64_t dictionaryTime) {
    _loadJobs.clear();
    for (WordDictionaryHashData& entry : entries) {
        // The stored flag dates from an earlier check, so it is worked out anew for the time asked
        // for. This must precede the job, whose entry is const.
        entry.CalcDisableFlag(dictionaryTime);
        _loadJobs.push_back(std::make_shared<WordDictionaryLoadJob>(std::move(entry), folder));
    }
}

Engine::Routine WordDictionaryMspPackControl::LoadAsync(Engine::Component* runner) const {
    const auto jobs = _loadJobs;  // the control may be disposed meanwhile
    const auto count = [&jobs](State state) {
        return std::ranges::count_if(jobs, [state](const auto& job) { return job->IsState(state); });
    };
    while (count(State::Wait) + count(State::Execute) > 0) {
        // One job at most starts in a pass, and none while two are running. With three files the
        // third waits until one of the others has ended.
        if (count(State::Execute) < MAX_THREAD) {
            const auto next = std::ranges::find_if(jobs, [](const auto& job) { return job->IsState(State::Wait); });
            if (next != jobs.end()) runner->StartRoutine(WordDictionaryLoadJob::Execute(*next));
        }
        co_await Engine::NextFrame{};
    }
    co_await Engine::NextFrame{};
}

std::shared_ptr<WordMaster> WordDictionaryMspPackControl::LoadFolder(const std::filesystem::path& folder) {
    WordDictionaryFileHashControl files;
    files.LoadLocalFile(folder);
    WordDictionaryMspPackControl control;
    // Time 0 makes the entries count as they do at present.
    control.SetUp(files.LocalHashDatas().value_or(List()), folder, 0);
    if (control._loadJobs.empty()) throw std::runtime_error("no dictionary in " + folder.string());
    for (const auto& job : control._loadJobs) job->Load();
    // Throws for the first error, but after all jobs have run, so each damaged file has been
    // deleted by then.
    for (const std::string& error : control.GetErrors()) throw std::runtime_error(error);
    return std::make_shared<WordMaster>(control.GetWordMasterParams());
}

bool WordDictionaryMspPackControl::IsNotAllFinish() const {
    // Without jobs this is false, as all_of holds for an empty list.
    return !std::ranges::all_of(_loadJobs, [](const auto& job) { return job->IsFinish(); });
}

std::vector<std::string> WordDictionaryMspPackControl::GetErrors() const {
    std::vector<std::string> errors;
    for (const auto& job : _loadJobs) {
        if (!job->GetException().empty()) errors.push_back(job->GetException());
    }
    return errors;
}

std::vector<std::vector<WordMaster::Param>> WordDictionaryMspPackControl::GetWordMasterParams() const {
    std::vector<std::vector<WordMaster::Param>> files;
    // The words are moved out of the jobs, so a second call gives empty lists. A failed job still
    // has its place, without words.
    for (const auto& job : _loadJobs) files.push_back(job->GetWordMasterParams());
    return files;
}

}  // namespace Ivra::Util::WordDictionary
