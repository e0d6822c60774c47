#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "words/dictionary/WordDictionaryHashData.h"
#include "words/facts/WordMaster.h"

namespace Ivra::Util::WordDictionary {

// Reads the words of one dictionary file.
class WordDictionaryLoadJob {
public:
    enum class State : int32_t { None, Wait, Execute, Error, Success };

    WordDictionaryLoadJob(WordDictionaryHashData entry, const std::filesystem::path& folder)
        : _hashData(std::move(entry)), _folder(folder) {}

    static Engine::Routine Execute(std::shared_ptr<WordDictionaryLoadJob> job);
    // Does it at once. A file that can't be read as a dictionary is deleted, so that the next check fetches it again.
    void Load() { _state = Read(); }

    bool IsState(State state) const { return _state == state; }
    bool IsFinish() const { return IsState(State::Error) || IsState(State::Success); }
    // Why it failed; empty otherwise.
    const std::string& GetException() const { return _exception; }
    // Hands the words over.
    std::vector<WordMaster::Param> GetWordMasterParams() { return std::move(_wordMasterParams); }

private:
    State Read();  // on any thread

    const WordDictionaryHashData _hashData;
    const std::filesystem::path _folder;
    State _state = State::Wait;
    std::string _exception;
    std::vector<WordMaster::Param> _wordMasterParams;
};

// Reads all dictionary files on the device, at most one in a frame.
class WordDictionaryMspPackControl {
public:
    static constexpr int32_t MAX_THREAD = 2;  // files begun at once

    using List = std::vector<WordDictionaryHashData>;

    // Words count as they do at `dictionaryTime`.
    void SetUp(List entries, const std::filesystem::path& folder, int64_t dictionaryTime);
    // Lasts until all files are read. The jobs run on `runner`.
    Engine::Routine LoadAsync(Engine::Component* runner) const;
    // The dictionary of a folder within the call, for programs that have no frames to spread it over. Throws
    // std::runtime_error when a file is missing or damaged.
    static std::shared_ptr<WordMaster> LoadFolder(const std::filesystem::path& folder);

    bool IsNotAllFinish() const;
    // Why files failed, in their order; empty when all went well.
    std::vector<std::string> GetErrors() const;
    // Hands over the words of each file.
    std::vector<std::vector<WordMaster::Param>> GetWordMasterParams() const;
    void Dispose() { _loadJobs.clear(); }

private:
    std::vector<std::shared_ptr<WordDictionaryLoadJob>> _loadJobs;
};

}  // namespace Ivra::Util::WordDictionary
