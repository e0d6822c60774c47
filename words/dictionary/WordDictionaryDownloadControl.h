#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/Component.h"
#include "words/dictionary/WordDictionaryHashData.h"

namespace Ivra {

// Fetches one dictionary file and puts it into the dictionary folder.
class WordDictionaryDownloadJob {
public:
    enum class State : int32_t { None, Wait, Execute, Error, Success };
    using Entry = Util::WordDictionary::WordDictionaryHashData;

    static constexpr int32_t TIME_OUT = 120;  // seconds
    static constexpr const char* ERROR_MESSAGE_FORMAT = "URL[{0}] download error. {1}[{2}]";
    static constexpr const char* ERROR_HTTP_ERROR = "http error. response code";
    static constexpr const char* ERROR_NETWORK_ERROR = "network error. error";

    WordDictionaryDownloadJob(Entry entry, std::filesystem::path folder)
        : _wordDictionaryHashData(std::move(entry)), _saveFilePath(std::move(folder)) {}

    static Engine::Routine Execute(std::shared_ptr<WordDictionaryDownloadJob> job);
    // A job that is given up writes nothing any more.
    void Dispose() { _isDisposed = true; }
    bool IsDisposed() const { return _isDisposed; }

    bool IsState(State state) const { return _state == state; }
    bool IsFinish() const { return IsState(State::Error) || IsState(State::Success); }
    const Entry& WordDictionaryHashData() const { return _wordDictionaryHashData; }

private:
    bool Save(const std::string& body) const;

    State _state = State::Wait;
    const Entry _wordDictionaryHashData;
    const std::filesystem::path _saveFilePath;
    bool _isDisposed = false;
};

namespace Util::WordDictionary {

// Fetches several dictionary files, two at a time. After a failure no further one is started, so that a dead connection
// ends soon; what failed or never started is told apart from what arrived.
class WordDictionaryDownloadControl {
public:
    static constexpr int32_t MAX_DOWNLOAD = 2;

    using List = std::vector<WordDictionaryHashData>;
    using Finished = std::function<void(const List& successes, const List& retries)>;

    ~WordDictionaryDownloadControl() { Dispose(); }

    // With nothing to fetch, `finished` is called at once.
    void DownloadFiles(Engine::Component& runner, const List& entries, const std::filesystem::path& folder,
                       Finished finished);
    bool IsNotAllFinish() const;
    // Gives up a running download: nothing more is written or called back.
    void Dispose();

private:
    using Jobs = std::vector<std::shared_ptr<WordDictionaryDownloadJob>>;
    static Engine::Routine Download(Engine::Component* runner, std::shared_ptr<const Jobs> jobs, Finished finished);

    std::shared_ptr<const Jobs> _jobs;
};

}  // namespace Util::WordDictionary
}  // namespace Ivra
