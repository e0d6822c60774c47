#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "words/facts/WordMaster.h"

namespace Ivra::Util::WordDictionary {

// A word as dictionary files store it: a MessagePack array of `id`, `text`, `displayText`, `meaning`, `frequency`,
// `theme_no`, `is_disable`, `author_id` and `meaning_truncated`.
using WordMessage = WordMaster::Param;

// Reads and writes dictionary files: one MessagePack array of words, or nil. An empty file is one without words.
class WordMessageFormatter {
public:
    // Appends one word; nil for none.
    static void Serialize(std::string& output, const WordMessage* word);
    // All words of a file. Newer files may have further fields, older ones fewer. Throws std::runtime_error when the
    // file is damaged or cut off.
    static std::vector<WordMessage> Deserialize(std::string_view file);
};

}  // namespace Ivra::Util::WordDictionary
