#pragma once

#include <filesystem>
#include <vector>

#include "words/facts/WordMaster.h"

// The words that there are, as the clients load them.
namespace Dictionary {

// All of them, by their ids. None while the server has no dictionary.
const std::vector<WordMaster::Param>& Words(const std::filesystem::path& folder);
// nullptr when there is no such word.
const WordMaster::Param* Find(const std::filesystem::path& folder, int64_t id);

}  // namespace Dictionary
