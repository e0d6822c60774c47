#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "words/facts/WordMaster.h"

// The words that there are, as the clients load them.
namespace Dictionary {

// All of them, by their ids. None while the server has no dictionary.
const std::vector<WordMaster::Param>& Words(const std::filesystem::path& folder);
// nullptr when there is no such word.
const WordMaster::Param* Find(const std::filesystem::path& folder, int64_t id);
// Of the word that stands for this one: its own, unless the dictionary has only another that says the same.
int64_t PresentId(const std::filesystem::path& folder, int64_t id);
// Of words that say the same the dictionary has one. Who has collected another has that one in its place; who has both
// keeps both, so that nobody's count falls. The ids are in their order.
void ReplaceTwins(const std::filesystem::path& folder, std::vector<int32_t>& ids);

}  // namespace Dictionary
