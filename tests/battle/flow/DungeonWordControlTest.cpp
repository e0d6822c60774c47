/*
 * Plays DungeonWordControl turn by turn on a board of seven slots and checks which letter pattern
 * it lays out. The tests fill the rows with SetRows, set slot states where something lies on a
 * letter, and call NextTurn, which hands everything to SetDungeon and reads back the chosen
 * string. The control carries its group and turn count from call to call, so a test that begins a
 * second scenario replaces it first.
 */
#include "battle/flow/DungeonWordControl.h"

#include <gtest/gtest.h>

#include <array>

#include "data/cards/EnemyData.h"
#include "data/cards/WaveData.h"
#include "data/store/BattleResumeData.h"
#include "data/util/Random.h"
#include "engine/object/SceneObject.h"
#include "tests/words/Fixtures.h"

namespace Ivra::Scenes::Battle {
namespace {

using WordFixtures::Slot;
using Status = LetterSlot::Status;
using Row = Http::Battle::DungeonWordsBase;

class DungeonWordControlTest : public testing::Test {
protected:
    DungeonWordControlTest() {
        Util::Random::InitState(1, false);
        for (int32_t i = 0; i < 7; ++i) {
            Slot* slot = board->AddComponent<Slot>();
            slot->index = i;
            slots[i] = slot;
        }
    }
    ~DungeonWordControlTest() override { Engine::SceneObject::Destroy(board); }

    void SetRows(std::vector<Row> list) {
        rows.clear();
        for (Row& row : list) {
            // The same id as in the wave below, so that all rows are groups of its dungeon.
            row.dungeon_words_id = 5;
            rows.push_back(std::make_shared<Common::DungeonWordsData>(std::make_shared<Row>(row)));
        }
    }
    std::string NextTurn() {
        words.SetDungeon(&wave, slots, rows);
        return words.WordStr;
    }

    DungeonWordControl words;
    Common::WaveData wave{std::make_shared<Http::Battle::WaveBase>(Http::Battle::WaveBase{.dungeon_words_id = 5})};
    DungeonWordControl::Rows rows;
    Engine::SceneObject* board = Engine::SceneObject::Create("board");
    std::array<Engine::Ref<LetterSlot>, 7> slots;
};

TEST_F(DungeonWordControlTest, GroupsServeTheirTurnsInACircle) {
    // Two turns of a and one of b make a circle of three, so seven turns read aab, aab, a.
    SetRows({{.serial_num = 0, .words = {"****a"}, .turn = 2}, {.serial_num = 1, .words = {"****b"}, .turn = 1}});
    std::string seen;
    for (int turn = 0; turn < 7; ++turn) seen += NextTurn().back();
    EXPECT_EQ(seen, "aabaaba");

    // In the fourth turn no pattern fits what lies there, and the first group serves again for that turn.
    SetRows({{.serial_num = 0, .words = {"****a"}, .turn = 1}, {.serial_num = 1, .words = {"****b"}, .turn = 3}});
    words = {};
    seen.clear();
    for (int turn = 1; turn <= 9; ++turn) {
        slots[0]->status = turn == 4 ? Status::BlockGimmick : Status::Empty;
        seen += NextTurn().back();
    }
    // With one turn of a and three of b, the a would be back in the fifth turn; the blocked fourth
    // turn puts it off to the eighth.
    EXPECT_EQ(seen, "abbbbbbab");

    SetRows({{.serial_num = 0, .words = {"****c"}, .turn = 1}});
    words = {};
    for (int turn = 0; turn < 3; ++turn) EXPECT_EQ(NextTurn(), "****c");
    EXPECT_EQ(words.WordsGroupIndex, 0);
}

// What lies on a letter must not lose it, neither to a free slot nor to a shorter row.
TEST_F(DungeonWordControlTest, LettersUnderGimmicksStay) {
    // Slot 4 is the fifth character. The row of four doesn't reach it, and the others except
    // ****いう have a star there, so only that one keeps the letter.
    SetRows({{.serial_num = 0, .words = {"****", "*****う", "****いう"}, .turn = 1},
             {.serial_num = 1, .words = {"*い***", "い****"}, .turn = 1}});
    slots[4]->status = Status::BlockGimmick;
    for (int turn = 0; turn < 5; ++turn) EXPECT_EQ(NextTurn(), "****いう");
    slots[6]->status = Status::Block;
    EXPECT_EQ(NextTurn(), "****いう");
}

TEST_F(DungeonWordControlTest, AnInterruptedBattleGoesOnWithItsWordOnce) {
    Util::ResumeData snapshot;
    words.WordStr = "****";
    words.ResumeDungeon(snapshot);
    EXPECT_EQ(words.WordStr, "****");

    snapshot.dungeonWord = "**う**";
    snapshot.wordsGroupIndex = snapshot.wordTurnCnt = 3;
    words.ResumeDungeon(snapshot);
    // Resuming twice must give the same as once: 3 stays 3, and the word is not appended.
    words.ResumeDungeon(snapshot);
    EXPECT_EQ(words.WordStr, "**う**");
    EXPECT_EQ(words.WordsGroupIndex, 3);
    EXPECT_EQ(words.WordTurnCount, 3);
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
