#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

// Chooses what the player is asked: a word, the letters that are missing from it, and what is offered for each of them.
// The words get longer, and lack more letters, as the points grow.
class Questions {
public:
    static int32_t GetStageLevel(int32_t points);  // 0 to 4
    static int32_t WordLength(int32_t level);
    static int32_t BlankCount(int32_t level);

    // A common word that wasn't asked in this game, as long as there is one. Nothing when the dictionary has none so
    // long.
    std::shared_ptr<WordMaster::Param> GetQuestionWord(int32_t length);

    // The places that are left blank, in the order of their choice: before letters that link well, if possible.
    static std::vector<int32_t> CreateBlankIndexList(std::u16string_view word, int32_t count);
    // Four letters for one of these places. The right one is among them; the others could stand there, too.
    static std::u16string SetCandidateCharacter(std::u16string_view word, const std::vector<int32_t>& blanks,
                                                int32_t place);

    // The words that a row of letters spells, without those that are switched off; from the left, shorter ones first.
    static std::vector<WordCheckResult> FindWords(std::u16string_view row);

private:
    static int32_t LotteryQuestionPattern();

    std::map<int32_t, std::vector<int32_t>> askedQuestionIdDictionary;  // by length
};

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
