#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/object/Object.h"

namespace Ivra {
class LetterSlot;
}
namespace Ivra::Util {
struct ResumeData;
}
namespace Ivra::Scenes::Common {
struct DungeonWordsData;
class WaveData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

// The letters that a quest lays on the slot row for a turn: a pattern such as "**う*い*い", where the player fills the
// slots marked "*". A wave names a series of groups; each group has several patterns and serves for some turns before
// the next one follows.
class DungeonWordControl {
public:
    using Rows = std::vector<std::shared_ptr<Common::DungeonWordsData>>;

    std::string WordStr;                 // the pattern of the turn; empty before the first one
    int32_t WordsIdx = 0;                // the group that it came from
    int32_t WordsGroupIndex = 0;         // the group in use
    int32_t WordTurnCount = 0;           // turns that this group has served
    int32_t MosaicDungeonWordIndex = 0;  // the letter that a mosaic hides
    int32_t SelectedDungeonWordsId = 0;

    // Chooses the turn's pattern from the rows of the wave's series. Slots that lie under a gimmick keep a given
    // letter.
    void SetDungeon(const Common::WaveData* waveData, std::span<const Engine::Ref<LetterSlot>> slots, const Rows& rows);
    // Takes the pattern over from the snapshot of an interrupted battle, and out of it: the next turn chooses afresh.
    void ResumeDungeon(Util::ResumeData& snapshot);

private:
    void SelectDungeonWords(int32_t dungeonWordsId, const Rows& rows, const std::vector<int32_t>& gimmickIndexList,
                            bool hasGimmick);
    bool IsSwitchDungeonWord(const Common::DungeonWordsData& row, bool hasGimmick) const;
    void SetDungeonParameter(const std::vector<std::string>& words, int32_t dungeonWordsId);
    static std::vector<std::string> GetSafeWordList(const std::vector<std::string>& wordArray,
                                                    const std::vector<int32_t>& matchStatusIndexList);
};

}  // namespace Ivra::Scenes::Battle
