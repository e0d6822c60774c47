// Whatever enemies lay on the letter row, each in a battle of its own.

#include <gmock/gmock.h>

#include <functional>
#include <string>

#include "battle/damage/AttackParam.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/BombGimmickController.h"
#include "battle/gimmick/WordCoreUnit.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/MasterTables.h"
#include "engine/base/Files.h"
#include "tests/battle/flow/BattleTable.h"

namespace Ivra::Scenes::Battle {
namespace {

using End = BattleTable::Outcome::End;

constexpr int32_t kQuest = 100000101;

// The rows of the game, and more.
void AddRows(const std::string& table, const std::string& rows) {
    std::string all = *Engine::Files::ReadWhole(SOURCE_DIR "/content/master/" + table + ".json");
    // The last bracket closes the outer array, hence the search from the end. The comma goes in
    // front of the new rows, so they must not begin with one of their own, and the array in the
    // file must not be empty.
    all.replace(all.rfind(']'), 1, "," + rows + "]");
    Util::LoadMasterTable(Util::Context::data(), table, all);
}

// One case of GimmickTest. The skill is a piece of JSON that LayBy puts at the end of a
// skill_detail entry, after target and count, so it has neither braces nor a comma at its ends.
// Each character of owners is the index of an enemy that Row has to name in the first turn.
struct Kind {
    std::string name;
    std::string skill;               // its effect
    std::function<bool()> hasActed;  // asked after each frame; nothing when the deck can't bring it about
    std::string owners = "01";       // whose lie there in the first turn
};

// GoogleTest finds this by argument lookup and prints the name in its messages instead of the
// bytes of the struct.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

// Asks the condition only for slots that hold a card. The null check has to come first, because
// the condition is given the attacker's charaData.
bool AnyCard(const std::function<bool(const Word&, const Common::CharaData&)>& holds) {
    return std::ranges::any_of(Game().Words(), [&](const Word* word) {
        const AttackerPtr attacker = word->Attacker();
        return AttackParam::IsNotNullAttackChara(attacker) && holds(*word, *attacker->charaData);
    });
}

bool HasOtherLetter() {
    return AnyCard([](const Word& word, const Common::CharaData& card) {
        return word.letter() != 0 && card.Kana.Id() != card.DefaultKana.Id();
    });
}

// Gives the first of the bombs now running, or null when there is none. The pointer doesn't keep
// the bomb alive, so callers ask again each time instead of storing it across frames.
const Gimmick::OrderGimmick::BombGimmickControllerBase* Bomb() {
    const auto bombs = Enemies().GetCurrentExecuteBombs();
    return bombs.empty() ? nullptr
                         : static_cast<const Gimmick::OrderGimmick::BombGimmickControllerBase*>(bombs.front().get());
}

// No bomb counts as not solved, so this has to be seen while the bomb with no missions left is
// still in the list. Asking after each frame makes that possible.
bool IsBombSolved() { return Bomb() && Bomb()->RemainMissionNum() == 0; }

// The test remembers the first time a condition holds, so one that is true for a single frame is
// enough. The last entry leaves its condition empty and is checked only for being laid, for
// restarts and for the final win.
const Kind kKinds[] = {
    {"spikes", R"("type": 201000, "val": 20, "turn": 3)", [] { return !Game().IsNoSpikeDamage; }},
    {"wall", R"("type": 201001, "enemy_params": "1")", [] { return Game().BreakBlockCount > 0; }},
    {"electric", R"("type": 201002, "val": 10, "turn": 3)", [] { return !Game().IsNoElectricDamage; }, "0"},
    {"shield", R"("type": 201020, "val": 1, "enemy_params": "2")", [] { return Game().BreakBlockCount > 0; }},
    {"heal", R"("type": 201030, "val": 1, "enemy_params": "2")", [] { return Game().BreakBlockCount > 0; }},
    {"ice", R"("type": 201040, "enemy_params": "3")",
     [] { return AnyCard([](const Word& word, const auto&) { return Enemies().IsFreezeWord(word.index); }); }},
    {"mosaic", R"("type": 201100, "turn": 1, "gimmick_specific_word": "*い**mう*ん,か*mい**う*")",
     [] { return Game().MosaicDungeonWordIndex() >= 0; }, "1"},
    {"weaker", R"("type": 202000, "val": 2, "turn": 2)",
     [] {
         return AnyCard([](const Word&, const Common::CharaData& card) {
             return card.buffList.GetBuffLevel(Common::BuffCategory::SpecGimmick) != 0;
         });
     }},
    {"change", R"("type": 202010, "turn": 1, "gimmick_specific_word": "ぬ")", HasOtherLetter},
    {"copy", R"("type": 202020, "turn": 1)", HasOtherLetter},
    {"mine", R"("type": 202030, "val": 20, "turn": 1)", [] { return Party().Hp().Hp() < Party().Hp().MaxHp(); }},
    {"bombThatStrikes", R"("type": 203000, "val": 20, "turn": 1, "enemy_params": "99", "gimmick_min": 2)",
     [] { return !Game().IsNoTimeBomb; }, "1"},
    {"bombThatHeals", R"("type": 203000, "recovery_val": 20, "turn": 1, "enemy_params": "99", "gimmick_min": 2)",
     [] { return !Game().IsNoTimeBomb; }, "1"},
    {"bombThatIsSolved", R"("type": 203000, "damage_val_pl": 20, "turn": 3, "enemy_params": "1", "gimmick_min": 2)",
     IsBombSolved, "1"},
    {"bombOfSkills",
     R"("type": 203101, "buff_turn_num_pl": 2, "buff_atk_add_rate_pl": 20, "turn": 9, "enemy_params": "1",
        "gimmick_element": 1)",
     IsBombSolved, "1"},
    {"bombOfSuperSkills",
     R"("type": 203100, "recoery_val_pl": 20, "turn": 9, "enemy_params": "1", "gimmick_element": 1)",
     {},
     "1"},
};

// Lays one kind of gimmick by way of changed master tables and checks it across restarts. LayBy
// has to come before Begin, so that the battle starts with the added enemies.
class GimmickTest : public testing::TestWithParam<Kind> {
protected:
    // Two enemies lay the same kind; the second one lays one more.
    void LayBy(const Kind& kind) {
        // For spikes, skill(901, 1) gives an entry with target 4, count 1, type 201000, val 20 and
        // turn 3.
        const auto skill = [&](int id, int count) {
            return R"({"uniq_id": )" + std::to_string(id) +
                   R"(, "name": "わな", "skill_detail": [{"target": 4, "count": )" + std::to_string(count) + ", " +
                   kind.skill + "}]}";
        };
        AddRows("enemy_skills", skill(901, 1) + "," + skill(902, 2));
        const auto pattern = [](int id) {
            return R"({"pattern_id": )" + std::to_string(id) + R"(, "pattern_detail": [
                {"skill_id": )" +
                   std::to_string(id) + R"(, "first_action_type": 2, "use_priority": 1, "weight": 100},
                {"first_action_type": -1, "use_priority": 9, "weight": 100}]})";
        };
        AddRows("enemy_action_patterns", pattern(901) + "," + pattern(902));
        const auto enemy = [](int id, int patternId) {
            return R"({"base_id": )" + std::to_string(id) + R"(, "card_id": 3000001, "hp": 2500, "atk": 5, "turn": 2,
                "action_condition": [{"pattern_id": )" +
                   std::to_string(patternId) + "}]}";
        };
        // Enemy 10011 leads to pattern 901 and a count of 1, enemy 10012 to 902 and a count of 2,
        // and 10013 to 901 again.
        AddRows("enemies", enemy(10011, 901) + "," + enemy(10012, 902) + "," + enemy(10013, 901));
    }

    // Each slot's state, and what lies on it.
    static std::string Row() {
        // Everything goes into one string, so a single comparison covers the whole row and a
        // failure shows both states. A slot reads as its status number, then the buff value of its
        // card if it has one, then type, enemy index, duration and enabling turn of the gimmick in
        // brackets.
        std::string row;
        for (const Word* word : Game().Words()) {
            row += std::to_string(static_cast<int32_t>(word->status));
            if (AttackParam::IsNotNullAttackChara(word->Attacker())) {
                const Common::BuffList& buffs = word->Attacker()->charaData->buffList;
                row += " with " + std::to_string(buffs.GetBuffAffect(Common::BuffCategory::SpecGimmick)) + "%";
            }
            // What has taken its card is over.
            if (const WordGimmickUnit* unit = word->IsEntry() ? nullptr : word->gimmickUnit.Get()) {
                const WordGimmickController& laid = *unit->Controller();
                row += "(" + std::to_string(static_cast<int32_t>(laid.GimmickType())) + " of " +
                       std::to_string(laid.EnemyIndex()) + ", " + std::to_string(unit->Duration) + ", " +
                       std::to_string(laid.EnableTurn) + ")";
            }
            row += " ";
        }
        if (const auto* bomb = Bomb()) {
            row += "bomb of " + std::to_string(bomb->EnemyIndex()) + ", " + std::to_string(bomb->RemainMissionNum()) +
                   ", " + std::to_string(bomb->EnableTurn);
        }
        return row;
    }

    BattleTable table;
};

// Each turn is compared with itself after the battle is killed and resumed, once before any card
// of that turn and once after its first card. Between the restarts the free slots are filled until
// the turn moves on, and at the end the battle has to be won from where six turns have left it.
TEST_P(GimmickTest, IsLaidActsAndGoesOnAfterARestart) {
    LayBy(GetParam());
    table.Begin(kQuest, 7);
    // A kind without a condition counts as done from the start. This also keeps the empty function
    // from being called below, which would throw.
    bool hasActed = !GetParam().hasActed;
    for (int32_t turn = 1; turn <= 6; ++turn) {
        ASSERT_TRUE(table.RunToInput());
        const std::string row = Row();
        if (turn == 1) {
            for (const char owner : GetParam().owners)
                EXPECT_THAT(row, testing::HasSubstr(std::string(" of ") + owner));
        }
        table.Kill();
        table.Resume();
        ASSERT_TRUE(table.RunToInput());
        EXPECT_EQ(Row(), row) << "turn " << turn;
        const auto runUntilInput = [&](bool isInput) {
            return table.RunUntil([&] {
                hasActed = hasActed || GetParam().hasActed();
                return Game().IsInputTerm() == isInput;
            });
        };
        for (int32_t card = 0; Game().TotalElapsedTurn == turn && !table.FreeSlots().empty(); ++card) {
            table.Place(0, table.FreeSlots().front());
            // Input is to close first and then open again. Waiting only for the open state could
            // end at once, before the card has had its effect.
            ASSERT_TRUE(runUntilInput(false) && runUntilInput(true)) << Row();
            // The second restart is done only for the turn's first card, and not if that card
            // ended the turn, as the row would then belong to the next one.
            if (card > 0 || Game().TotalElapsedTurn != turn) continue;
            const std::string placed = Row();
            table.Kill();
            table.Resume();
            ASSERT_TRUE(table.RunToInput());
            EXPECT_EQ(Row(), placed) << "turn " << turn << ", with a card";
        }
    }
    EXPECT_TRUE(hasActed);
    EXPECT_EQ(table.PlayOn(7).end, End::Won);
}

class RowTest : public testing::Test {
protected:
    // All rows of the first quest.
    static void SetRow(const std::string& row) {
        // Both ids get the same single pattern, and these two rows are the whole text given for
        // the table. The length is fixed at 7, so the row needs seven characters, letters and
        // stars together.
        const auto pattern = [&](int id) {
            return R"({"uniq_id": )" + std::to_string(id) + R"(, "dungeon_words_id": )" + std::to_string(id) +
                   R"(, "word_length": 7, "words": [")" + row + R"("], "turn": 99})";
        };
        Util::LoadMasterTable(Util::Context::data(), "dungeon_words_patterns",
                              "[" + pattern(21) + "," + pattern(22) + "]");
    }

    BattleTable table;
};

// A longer row has stood there before.
TEST_F(RowTest, AConfusedCardLandsInTheRowHoweverShortItIs) {
    AddRows("enemy_skills",
            R"({"uniq_id": 901, "name": "さかさ", "skill_detail": [{"type": 103200, "target": 4, "count": 4,
        "add_bad_stat_type": 7, "add_bad_stat_rate": 100, "add_bad_stat_turn": 9}]})");
    AddRows("enemy_action_patterns", R"({"pattern_id": 1, "pattern_detail": [
        {"skill_id": 901, "first_action_type": -1, "use_priority": 1, "weight": 100}]})");
    // In dungeon words 21 the row of seven serves one turn and the row of four the next nine, so
    // from the second turn three slots of the longer row are no longer part of it.
    Util::LoadMasterTable(
        Util::Context::data(), "dungeon_words_patterns",
        R"([{"uniq_id": 1, "dungeon_words_id": 21, "word_length": 7, "words": ["*い*う*い*"], "turn": 1},
                              {"uniq_id": 2, "dungeon_words_id": 21, "serial_num": 1, "word_length": 4, "words": ["****"], "turn": 9},
                              {"uniq_id": 3, "dungeon_words_id": 22, "word_length": 4, "words": ["****"], "turn": 9}])");
    for (uint32_t seed = 1; seed <= 3; ++seed) {
        const auto battle = table.Play(kQuest, seed);
        // The battle has to come to an end with each of the three seeds; it needn't be won.
        EXPECT_NE(battle.end, End::Open) << battle.log << battle.state;
    }
}

TEST_F(RowTest, AMosaicOverTrapsLeavesARowThatCanBePlayed) {
    AddRows("enemy_skills", R"({"uniq_id": 901, "name": "わな", "skill_detail": [
        {"type": 202010, "target": 4, "count": 7, "turn": 1, "gimmick_specific_word": "か"},
        {"type": 201100, "target": 4, "turn": 1, "gimmick_specific_word": "mい**うmいか*"}]})");
    AddRows("enemy_action_patterns", R"({"pattern_id": 1, "pattern_detail": [
        {"skill_id": 901, "first_action_type": 2, "use_priority": 1, "weight": 100}]})");
    SetRow("*****うい");
    const auto battle = table.Play(kQuest, 1);
    EXPECT_EQ(battle.end, End::Won) << battle.log << battle.state;
}

// Each block that stands gives the enemies one shield, however it goes.
TEST_F(RowTest, ShieldsGoWithTheirBlocks) {
    AddRows("enemy_skills", R"({"uniq_id": 901, "name": "わな", "skill_detail": [
        {"type": 201020, "target": 4, "count": 2, "val": 1, "enemy_params": "9"},
        {"type": 201100, "target": 4, "turn": 1, "gimmick_specific_word": "mい**うmいか*"}]})");
    AddRows("enemy_action_patterns", R"({"pattern_id": 1, "pattern_detail": [
        {"skill_id": 901, "first_action_type": 2, "use_priority": 1, "weight": 100}]})");
    SetRow("*****うい");
    table.Begin(kQuest, 1);
    // Without a turn that had a block, the comparison below would only find 0 equal to 0.
    int64_t most = 0;
    for (int32_t turn = 1; turn <= 4; ++turn) {
        ASSERT_TRUE(table.RunToInput());
        const int64_t blocks = std::ranges::count_if(Game().Words(), [](const Word* word) {
            return word->gimmickUnit && word->gimmickUnit->Controller()->GimmickType() == GimmickType::BlockShield;
        });
        most = std::max(most, blocks);
        // The shields come from all blocks together and not just from those an enemy laid itself:
        // with three blocks on the row, each living enemy has to carry three.
        for (const Enemy* enemy : Enemies().AliveEnemies()) {
            EXPECT_EQ(std::ranges::count(enemy->Data()->buffList.status(), Common::BuffCategory::ShieldBlock,
                                         &Common::BuffStatus::category),
                      blocks)
                << "turn " << turn;
        }
        while (Game().TotalElapsedTurn == turn && !table.FreeSlots().empty()) {
            table.Place(0, table.FreeSlots().front());
            ASSERT_TRUE(table.RunUntil([] { return !Game().IsInputTerm(); }) && table.RunToInput());
        }
    }
    EXPECT_GT(most, 0);
}

// Who destroys himself strikes once, however many hits he has.
TEST_F(RowTest, ASelfDestructionIsOneHit) {
    // Starts a new battle with the same seed each time, so that two results differ by the number
    // of hits alone. Returns what the party has lost by the start of the second wave.
    const auto damageOf = [this](int hits) {
        AddRows("enemy_skills", R"({"uniq_id": 901, "name": "ばくはつ", "skill_detail": [
            {"type": 210000, "target": 4, "is_reselect": 1, "val": 300, "count": )" +
                                    std::to_string(hits) + R"(, "count_max": )" + std::to_string(hits) + "}]}");
        AddRows("enemy_action_patterns", R"({"pattern_id": 1, "pattern_detail": [
            {"skill_id": 901, "first_action_type": -1, "use_priority": 1, "weight": 100}]})");
        AddRows(
            "enemies",
            R"({"base_id": 10011, "card_id": 3000001, "hp": 500000, "atk": 20, "turn": 1, "action_condition": [{"pattern_id": 1}]},
            {"base_id": 10012, "card_id": 3000001, "hp": 500000, "atk": 20, "turn": 1, "action_condition": [{"pattern_id": 1}]})");
        table.Begin(kQuest, 1);
        // The condition plays as well: whenever input is open it places a card. It tests for the
        // manager first, since frames can run before there is one.
        table.RunUntil([this] {
            if (GameManager::Instance() && Game().IsInputTerm() && !table.FreeSlots().empty()) {
                table.Place(0, table.FreeSlots().front());
            }
            return GameManager::Instance() && Game().CurrentWave == 2;
        });
        return Party().Hp().MaxHp() - Party().Hp().Hp();
    };
    const int64_t one = damageOf(1);
    EXPECT_GT(one, 0);
    EXPECT_EQ(damageOf(3), one);
}

// The letters of the row go into no word.
TEST_F(RowTest, ACheckWithoutWordsThatIsTakenUpAgainEnds) {
    // Four letters are fixed and three slots are free, so the three cards below fill the row.
    SetRow("ぁ*ぁ*ぁ*ぁ");
    table.Begin(kQuest, 1);
    ASSERT_TRUE(table.RunToInput());
    const auto isFighting = [&] { return table.control()->CurrentState() == Control::State::EnemyAttack; };
    for (int card = 0; card < 3; ++card) {
        ASSERT_TRUE(table.RunToInput());
        table.Place(0, table.FreeSlots().front());
        table.RunUntil([] { return !Game().IsInputTerm(); });
    }
    ASSERT_TRUE(table.RunUntil(isFighting));
    table.Kill();
    table.Resume();
    ASSERT_TRUE(table.RunToInput());
    EXPECT_FALSE(Game().RestratCheckWordSkip);
    // Turns count from 1, so 2 means that the interrupted turn was ended exactly once.
    EXPECT_EQ(Game().TotalElapsedTurn, 2);
}

// What cards grow by themselves on the row.
class WordCoreTest : public testing::Test {
protected:
    // All cards of the deck have it. One word fills it.
    static void GrowOnCards(const std::string& core) {
        std::string rows;
        for (const int id : {201, 202, 203, 221, 222, 253}) {
            rows += std::string(rows.empty() ? "" : ",") + R"({"uniq_id": )" + std::to_string(id) +
                    R"(, "name": "たね", "ability_detail": [{"target": 7, "core_limit": 1, )" + core + "}]}";
        }
        AddRows("abilities", rows);
    }
    // Two strong enemies with these values.
    static void LetFight(const std::string& values) {
        AddRows("enemies", R"({"base_id": 10011, "card_id": 3000001, "hp": 500000, )" + values +
                               R"(, "action_condition": [{"pattern_id": 1}]},
            {"base_id": 10012, "card_id": 3000001, "hp": 500000, )" +
                               values + R"(, "action_condition": [{"pattern_id": 1}]})");
    }
    void FillRow() {
        ASSERT_TRUE(table.RunToInput());
        while (!table.FreeSlots().empty() && Game().IsInputTerm()) {
            table.Place(0, table.FreeSlots().front());
            ASSERT_TRUE(table.RunUntil([] { return !Game().IsInputTerm(); }));
            // Input may open again within these 30 frames if the row still has room. After the
            // last card the loop ends without waiting for the next turn, so callers can watch what
            // the full cores do until then.
            for (int i = 0; i < 30; ++i) table.Step();
        }
    }

    BattleTable table;
};

TEST_F(WordCoreTest, AFullOneStrikesAllEnemies) {
    // One strike of 900000 is more than the 500000 hit points of an enemy.
    GrowOnCards(R"("type": 191000, "core_value": 900000)");
    LetFight(R"("atk": 5, "turn": 2)");
    const auto battle = table.Play(kQuest, 3);
    EXPECT_EQ(battle.end, End::Won) << battle.log << battle.state;
    EXPECT_LT(battle.turns, 10);
}

TEST_F(WordCoreTest, AFullOneHealsTheParty) {
    GrowOnCards(R"("type": 192000, "core_value": 900000)");
    LetFight(R"("atk": 40, "turn": 1)");
    table.Begin(kQuest, 3);
    int healed = 0;
    for (int turn = 0; turn < 5; ++turn) {
        ASSERT_NO_FATAL_FAILURE(FillRow());
        bool wasFull = false, wasHurt = false;
        // Both facts are remembered over the frames, because by the time input opens the gauge may
        // be empty again and the party healed.
        ASSERT_TRUE(table.RunUntil([&] {
            for (const Word* word : Game().Words())
                wasFull = wasFull || (word->coreUnit && word->coreUnit->IsGageMax());
            wasHurt = wasHurt || Party().Hp().Hp() < Party().Hp().MaxHp();
            return Game().IsInputTerm();
        }));
        // A turn counts only if the party was hurt and a core was full; otherwise full hit points
        // would prove nothing.
        if (!wasFull || !wasHurt) continue;
        EXPECT_EQ(Party().Hp().Hp(), Party().Hp().MaxHp());
        ++healed;
    }
    EXPECT_GT(healed, 0);
}

// Each one adds to the attack of all cards that wait for the next turn, and of no others.
TEST_F(WordCoreTest, AFullOneRaisesTheHandsAttack) {
    GrowOnCards(R"("type": 193000, "dBoostValue": 30, "buffTurnNum": 2)");
    LetFight(R"("atk": 5, "turn": 2)");
    table.Begin(kQuest, 3);
    int64_t most = 0;
    for (int turn = 0; turn < 5; ++turn) {
        ASSERT_NO_FATAL_FAILURE(FillRow());
        int64_t full = 0;
        ASSERT_TRUE(table.RunUntil([&] {
            // The largest number of full cores seen in one frame is kept, as it can fall again
            // before input opens.
            full = std::max(full, std::ranges::count_if(Game().Words(), [](const Word* word) {
                                return word->coreUnit && word->coreUnit->IsGageMax();
                            }));
            return Game().IsInputTerm();
        }));
        for (const auto& card : Party().LocalPlayer()->Deck().HandCards) {
            if (!card) continue;
            // Two full cores give 100 + 30 * 2 = 160. Only this turn's cores count, so what
            // earlier turns added must not pile up.
            EXPECT_EQ(card->buffList.GetBuffAffect(Common::BuffCategory::Atk), 100 + 30 * full) << "turn " << turn;
        }
        most = std::max(most, full);
    }
    EXPECT_GT(most, 0);
}

// The names become part of the test names, so they must be unique and consist of letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(Kinds, GimmickTest, testing::ValuesIn(kKinds),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace Ivra::Scenes::Battle
