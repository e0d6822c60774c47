#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

// A map from places to letters, as two lists of equal length.
struct SerializableDictionary {
    std::vector<int32_t> keys;
    std::vector<std::string> values;
    RECORD(SerializableDictionary, keys, values)

    SerializableDictionary() = default;
    explicit SerializableDictionary(const std::map<int32_t, std::string>& target);
    std::map<int32_t, std::string> target() const;  // of as many pairs as both lists have
    bool IsSound() const;                           // no key comes twice
};

// A game that is over, but whose result the player hasn't reported yet.
struct ResultRecord {
    int32_t gameId{};
    int32_t summonCount{};
    std::string questionKanaWord;
    std::vector<int32_t> blankIndexes;
    SerializableDictionary selectedCharacterDictionary;   // what was chosen for a blank
    SerializableDictionary candidateCharacterDictionary;  // what was offered, a comma after each letter
    bool isRetryShared{};
    RECORD(ResultRecord, gameId, summonCount, questionKanaWord, blankIndexes, selectedCharacterDictionary,
           candidateCharacterDictionary, isRetryShared)
};

// Keeps such a game in one file: JSON with its checksum in the line above, packed and encrypted. Nothing here fails
// aloud; a file that can't be read counts as none.
class Recorder {
public:
    using Path = std::filesystem::path;

    static void SaveObject(const Path& path, const ResultRecord& record);
    static std::optional<ResultRecord> LoadObject(const Path& path);
    static bool IsExistsFile(const Path& path);
    static void DeleteFile(const Path& path);

private:
    static std::string CalculateMD5(std::string_view text);
    static std::optional<std::string> ReadBinaryFile(const Path& path);
};

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
