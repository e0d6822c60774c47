#include "battle/flow/DungeonWordControl.h"

#include <algorithm>

#include "data/cards/EnemyData.h"
#include "data/cards/WaveData.h"
#include "data/store/BattleResumeData.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "words/logic/LetterSlot.h"

namespace Ivra::Scenes::Battle {

void DungeonWordControl::SetDungeon(const Common::WaveData* waveData, std::span<const Engine::Ref<LetterSlot>> slots,
                                    const Rows& rows) {
    if (!waveData) return;
    std::vector<int32_t> blocked;
    bool hasGimmick = false;
    for (const LetterSlot* slot : slots) {
        if (!slot) continue;
        const bool isUnderGimmick = slot->status == LetterSlot::Status::BlockGimmick;
        if (isUnderGimmick || slot->status == LetterSlot::Status::Block) blocked.push_back(slot->index);
        hasGimmick |= isUnderGimmick;
    }
    const auto& wave = *waveData->master;
    if (!rows.empty() && wave.word_random == 0 && wave.dungeon_words_id > 0) {
        SelectDungeonWords(wave.dungeon_words_id, rows, blocked, hasGimmick);
    }
}

void DungeonWordControl::SelectDungeonWords(int32_t dungeonWordsId, const Rows& rows,
                                            const std::vector<int32_t>& gimmickIndexList, bool hasGimmick) {
    const int32_t previousId = SelectedDungeonWordsId;
    SelectedDungeonWordsId = dungeonWordsId;

    // Row i is group i. The search begins at the group in use and may wrap once to the first one.
    const auto count = static_cast<int32_t>(rows.size());
    int32_t first = WordsGroupIndex;
    for (int32_t i = 0; i < count; ++i) {
        if (first < 0 || first + i >= count)
            WordsGroupIndex = first = i = 0;  // another device may have sent any number
        const auto& row = *rows[first + i]->master;
        if (row.serial_num != WordsGroupIndex) continue;

        if (IsSwitchDungeonWord(*rows[first + i], hasGimmick)) {
            if (count == 1) {
                SetDungeonParameter(row.words, row.dungeon_words_id);
            } else {
                ++WordsGroupIndex;
                WordTurnCount = 0;
            }
            continue;
        }
        if (!hasGimmick) {
            ++WordTurnCount;
            SetDungeonParameter(row.words, row.dungeon_words_id);
            return;
        }
        if (row.force_switch_gimmicks) ++WordTurnCount;
        const auto safe = GetSafeWordList(row.words, gimmickIndexList);
        if (!safe.empty()) {
            SetDungeonParameter(safe, row.dungeon_words_id);
        } else {  // the letters under the gimmicks must stay: the last pattern serves again
            SelectedDungeonWordsId = previousId;
            WordsGroupIndex = std::max(WordsGroupIndex - 1, 0);
        }
        return;
    }
}

bool DungeonWordControl::IsSwitchDungeonWord(const Common::DungeonWordsData& row, bool hasGimmick) const {
    if (hasGimmick && !row.master->force_switch_gimmicks) return false;
    return WordTurnCount >= row.master->turn;  // an earlier group may serve again with its turns used up
}

void DungeonWordControl::SetDungeonParameter(const std::vector<std::string>& words, int32_t dungeonWordsId) {
    if (words.empty()) return;
    WordStr = words[Util::Random::Range(0, static_cast<int32_t>(words.size()))];
    WordsIdx = WordsGroupIndex;
    SelectedDungeonWordsId = dungeonWordsId;
}

// The patterns that leave none of these slots to the player. One that doesn't reach such a slot would take it away with
// the gimmick on it.
std::vector<std::string> DungeonWordControl::GetSafeWordList(const std::vector<std::string>& wordArray,
                                                             const std::vector<int32_t>& matchStatusIndexList) {
    std::vector<std::string> safe;
    for (const std::string& word : wordArray) {
        const std::u16string letters = Engine::ToUtf16(word);
        const bool fits = std::ranges::all_of(matchStatusIndexList, [&](int32_t index) {
            return index < static_cast<int32_t>(letters.size()) && letters[index] != u'*';
        });
        if (!letters.empty() && fits) safe.push_back(word);
    }
    return safe;
}

void DungeonWordControl::ResumeDungeon(Util::ResumeData& snapshot) {
    if (snapshot.dungeonWord.empty()) return;
    WordStr = std::exchange(snapshot.dungeonWord, "");
    WordsIdx = std::exchange(snapshot.dungeonWordsIdx, 0);
    SelectedDungeonWordsId = std::exchange(snapshot.selectedDungeonWordsId, 0);
    WordsGroupIndex = std::exchange(snapshot.wordsGroupIndex, 0);
    WordTurnCount = std::exchange(snapshot.wordTurnCnt, 0);
}

}  // namespace Ivra::Scenes::Battle
