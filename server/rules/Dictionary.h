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
// Of the word that stands for this one: its own, unless the dictionary has lost it and names another in its place.
int64_t PresentId(const std::filesystem::path& folder, int64_t id);
// Whoever has collected words that the dictionary has lost gets those that it names in their place. Who has both keeps
// both, so that nobody's count falls. The ids are in their order.
void ReplaceGoneWords(const std::filesystem::path& folder, std::vector<int32_t>& ids);

}  // namespace Dictionary
