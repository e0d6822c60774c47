#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "assets/bundles/Manager.h"

namespace ZLKIT::Ab {

// Fetches the manifest once and reads it into the manager's index.
class Initializer : public std::enable_shared_from_this<Initializer> {
public:
    Manager::Completed onCompleted;
    Manager::Failed onError;

    void Load(Define::Language language, bool redownload, bool isStreamingAssets);

    // Reads a whole manifest. Nothing of a malformed one gets into the index.
    void Parse(const DataPtr& data, bool redownload, bool isStreamingAssets);
    // One entry: name, save, type, category, tags, size, CRC-32, dependencies and language, parted by tabs. Nothing
    // when a field can't be what it says, or the name leads out of the cache.
    static std::optional<Data> ParseLine(const std::string& line);

private:
    void Request(bool redownload, bool isStreamingAssets);
    void Fail(const DataPtr& data, Exception::Code code);

    Engine::Ref<Loader> loader;
    Define::Language language = Define::Language::ja;
};

}  // namespace ZLKIT::Ab
