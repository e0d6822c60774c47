#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "api/setting/Setting.h"
#include "words/facts/WordMaster.h"

namespace Ivra::Scenes::Setting::WordDictionary {

namespace Dialog::Search {
struct SearchParameter;
}

using WordListResponse = Http::Setting::GetUserWordListResponse;

// One reading, with the words that share it. Usable ones come first, then those with a meaning from the dictionary,
// then the more common ones.
class WordListData {
public:
    using WordParam = WordMaster::Param;
    enum class WordListDataStatus : uint8_t { None, Selected, New };

    std::vector<std::shared_ptr<const WordParam>> wordParamList;
    WordListDataStatus status = WordListDataStatus::None;
    bool HaveMeaning = false;

    // False when the dictionary has none of these words.
    bool SetUp(const std::vector<int32_t>& wordIds);
    const std::string& Text() const { return wordParamList.front()->text; }
};

// The list of an answer, in the order of its readings.
std::vector<WordListData> CreateWordList(const WordListResponse* response);

class Connect {
public:
    using Answered = std::function<void(const std::shared_ptr<WordListResponse>&)>;

    // The answer is nullptr when the call has failed; the player has been told then.
    static void RequestGetUserWordList(const Dialog::Search::SearchParameter& search, Answered callback);
};

// Leads from the menu to the scene "Setting.WordDictionary", whose list is fetched first where it isn't known.
void Open();

}  // namespace Ivra::Scenes::Setting::WordDictionary
