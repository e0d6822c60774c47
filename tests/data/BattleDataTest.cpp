/*
 * A quest with its waves, enemies and missions is put into the store, and battles are then built
 * from it. The tests follow the state that a battle keeps for itself: the order of its waves, its
 * own copies of the enemies, the mission flags and the quiz answers. Enemy skills and the names of
 * backgrounds and music are made straight from single rows and need no store.
 */
#include "data/cards/BattleData.h"

#include <gtest/gtest.h>

#include "data/cards/BgSetData.h"
#include "data/cards/EnemyData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "tests/data/MasterRows.h"

using namespace Ivra::Scenes::Common;
using namespace MasterRows;
using Ivra::MissionType;

namespace {

class BattleDataTest : public World {
protected:
    // A quest with two waves; the boss stands in the second.
    void LoadQuest() {
        // All rows have to be changed before Load, and the quest can be fetched only after it.
        // Wave 12 is listed ahead of 11 on purpose, so that the test of the order can't pass by
        // accident. Enemy 3 is named by a wave but has no row.
        quests = {QuestRow(100001301)};
        enemies = {EnemyRow(1), EnemyRow(2)};
        waves = {WaveRow(12, 100001301, {1, 2, 3}), WaveRow(11, 100001301, {1})};
        // This is the id of an enemy, not a position: enemy 2 stands at index 1 of wave 12.
        waves[0].boss_enemy_id = 2;
        waves[0].boss_effect_flg = 1;
        waves[0].wave_enemies[0].escape_enemy_flg = 2;
        Load();
        quest = store().GetQuestData(100001301);
    }
    std::shared_ptr<QuestData> quest;
};

std::shared_ptr<Ivra::Http::Battle::UseWave> Use(int64_t id) {
    auto wave = std::make_shared<Ivra::Http::Battle::UseWave>();
    wave->uniq_id = id;
    return wave;
}

std::vector<int64_t> Ids(const BattleData::Records<WaveData>& waves) {
    std::vector<int64_t> ids;
    for (const auto& wave : waves) ids.push_back(wave->master->uniq_id);
    return ids;
}

TEST_F(BattleDataTest, WavesComeInTheOrderOfTheEntry) {
    LoadQuest();
    BattleData battle(quest);
    // Without an entry from the server the waves are sorted by their ids.
    EXPECT_EQ(Ids(battle.waveDatas()), (std::vector<int64_t>{11, 12}));
    EXPECT_TRUE(battle.lastWave()->IsBossWave());
    // The flags are set by hand to show that SetUseWaves clears them along with putting the waves
    // in the new order. An id without a wave is skipped and leaves no gap.
    battle.missionClear = {1, 1, 1};
    battle.SetUseWaves({Use(12), Use(77), Use(11)});  // there is no wave 77
    EXPECT_EQ(Ids(battle.waveDatas()), (std::vector<int64_t>{12, 11}));
    EXPECT_EQ(battle.missionClear, (std::vector<int32_t>{0, 0, 0}));

    const WaveData& wave = *battle.waveDatas()[0];
    EXPECT_EQ(wave.boss, wave.enemys[1]);
    EXPECT_TRUE(wave.enemys[0]->isEscape);
    EXPECT_FALSE(wave.enemys[2]->param);  // an enemy that the master doesn't know
    // The unknown enemy must not keep the files of the rest from being listed.
    EXPECT_FALSE(wave.GetUseAssetPathList().empty());
}

// What a battle leaves on its enemies must not be there when the quest is played again: the members of a shared battle
// have played it different numbers of times.
TEST_F(BattleDataTest, EveryBattleHasItsOwnEnemies) {
    LoadQuest();
    BattleData first(quest);
    EnemyCharaData& enemy = *first.waveDatas()[0]->enemys[0];
    // Both changes go straight to the enemy that the first battle holds. The second battle is
    // built from the same quest object, so anything written through to the quest would show up
    // there.
    enemy.ability[0] = std::make_shared<AbilityData>(AbilityRow(1, AbilityType::DeckSurviveHp1));
    enemy.buffList.AddBuff(BuffCategory::Atk, 10, 3);
    EXPECT_TRUE(enemy.SeekAvailableAbility(AbilityType::DeckSurviveHp1));
    BattleData second(quest);
    const EnemyCharaData& again = *second.waveDatas()[0]->enemys[0];
    EXPECT_FALSE(again.SeekAvailableAbility(AbilityType::DeckSurviveHp1));
    EXPECT_EQ(again.buffList.buffCount(), 0);
}

TEST_F(BattleDataTest, MissionsAreFulfilledOneByOne) {
    using enum MissionType;
    // This id hides the fixture's quest, which stays empty in this test because LoadQuest is not
    // called.
    const int32_t quest = NewId();
    quests = {QuestRow(quest)};
    missions = {MissionRow(1, quest, N_COMBO_CLEAR, 5), MissionRow(2, quest, N_COMBO_CLEAR, 3),
                MissionRow(3, quest, LESS_N_TURN_CLEAR, 5),
                MissionRow(4, quest, NO_CONTINUE_CLEAR, 0)};  // one more than there are flags
    Load();
    BattleData battle(store().GetQuestData(quest));
    // Two combos reach neither mission. Four reach the 3 of mission 2 but not the 5 of mission 1,
    // so the second flag is set and the first stays open.
    EXPECT_FALSE(battle.MoreMissionClear(N_COMBO_CLEAR, 2));
    EXPECT_TRUE(battle.MoreMissionClear(N_COMBO_CLEAR, 4));
    EXPECT_EQ(battle.missionClear, (std::vector<int32_t>{0, 1, 0}));
    // The limit is inclusive: 6 turns are too many for mission 3, and exactly 5 fulfil it.
    EXPECT_FALSE(battle.LessMissionClear(LESS_N_TURN_CLEAR, 6));
    EXPECT_TRUE(battle.LessMissionClear(LESS_N_TURN_CLEAR, 5));
    // MissionClear takes no number and sets the open flag of that type, here the one of mission 1.
    // Both combo missions are done after that, so the same call returns false.
    EXPECT_TRUE(battle.MissionClear(N_COMBO_CLEAR));
    EXPECT_FALSE(battle.MissionClear(N_COMBO_CLEAR));
    // The fourth mission has no flag to set. The call returns false and reports one fault instead
    // of writing past the end of the list.
    EXPECT_FALSE(battle.MissionClear(NO_CONTINUE_CLEAR));
    EXPECT_EQ(battle.missionClear, (std::vector<int32_t>{1, 1, 1}));
    EXPECT_EQ(Faults(), 1);
}

TEST_F(BattleDataTest, AQuizKeepsTheFirstAnswers) {
    LoadQuest();
    BattleData battle(quest);
    Ivra::Http::Battle::BattleEntryResponse entry;
    // An entry without quiz infos leaves the battle without a quiz, so InitQuiz may be called for
    // any entry.
    battle.InitQuiz(&entry, 20);
    EXPECT_FALSE(battle.IsQuiz());
    // Two infos name the same wave. Their quizzes are joined in the order of the entry rather than
    // the second replacing the first.
    for (const int32_t id : {5, 6}) {
        auto info = std::make_shared<Ivra::Http::Battle::QuizInfo>();
        info->wave_id = 11;
        info->quiz_list = {std::make_shared<Ivra::Http::Battle::QuizBase>()};
        info->quiz_list[0]->quiz_id = id;
        entry.quiz_info_list.push_back(info);
    }
    battle.InitQuiz(&entry, 20);
    ASSERT_EQ(battle.QuizBasePerWave[11].size(), 2u);
    EXPECT_EQ(battle.QuizBasePerWave[11][1]->quiz_id, 6);

    QuizData& quiz = *battle.quizData;
    // The arguments are the quiz, whether the answer was right and whether it earns a reward. The
    // first answer to 6 was wrong, so its rate stays 0 although the second is right. The totals
    // count all right answers, 5 and the later 6, but only 5 brings a reward; the wrong answer
    // brings none in spite of its flag.
    quiz.CollectAnswerResult(6, false, true);
    quiz.CollectAnswerResult(5, true, true);
    quiz.CollectAnswerResult(6, true, false);
    EXPECT_EQ(quiz.CorrectAnswerRate, (std::vector<std::pair<int32_t, int32_t>>{{6, 0}, {5, 1}}));
    EXPECT_EQ(quiz.QuizCorrectAnsweredNum, 2);
    EXPECT_EQ(quiz.QuizCorrectRewardNum, 1);
}

TEST(EnemySkillTest, AlwaysHasAnEffect) {
    Ivra::Http::Battle::EnemySkillBase row;
    // A row without details still gives one effect, of category None, so mainAffect has something
    // to refer to.
    EXPECT_EQ(EnemySkillData(row).mainAffect().category, SkillCategory::None);
    row.skill_detail.resize(2);
    row.skill_detail[1].type = static_cast<int32_t>(SkillCategory::BlockWall);
    row.skill_detail[1].targetAttrs = {0, 1};
    row.skill_detail[1].damage_val_pl = 9;
    // What is no number becomes 0 and keeps its place, so the parameters behind it don't move up.
    // An index past the details gives an empty list.
    row.skill_detail[1].enemy_params = "3,5,x,10";
    const EnemySkillData skill(row);
    EXPECT_EQ(skill.skillAffect[1].category, SkillCategory::BlockWall);
    EXPECT_EQ(skill.skillAffect[1].target_element, (std::vector<int32_t>{0, 1}));
    EXPECT_EQ(skill.skillAffect[1].damage_val_pl, 9);
    EXPECT_EQ(skill.getParams(1), (std::vector<int32_t>{3, 5, 0, 10}));
    EXPECT_TRUE(skill.getParams(3).empty());
}

TEST(BgSetTest, NamesByMap) {
    struct Case {
        int32_t mapId;
        const char* unit;
        const char* music;
    };
    // In the maps from 1000 the last digit picks both stage and music: 1105 gives the dark stage
    // and 005. In those from 3000 the hundreds pick default or ancient, the last digit picks the
    // element, and the music is the same. Numbers that fit neither pattern, such as 1006 or 2000,
    // fall back to the tree stage.
    for (const Case& c :
         {Case{1000, "stagetree", "bgm_battle_halfway000"}, Case{1003, "stagewood", "bgm_battle_halfway003"},
          Case{1105, "stagedark", "bgm_battle_halfway005"},
          Case{3002, "stage_adventure_default_water", "bgm_battle_halfway100"},
          Case{3101, "stage_adventure_ancient_fire", "bgm_battle_halfway100"},
          Case{1006, "stagetree", "bgm_battle_halfway000"}, Case{2000, "stagetree", "bgm_battle_halfway000"},
          Case{3006, "stagetree", "bgm_battle_halfway000"}}) {
        auto row = std::make_shared<Ivra::Http::Quest::QuestBase>();
        row->map_id = c.mapId;
        const QuestData quest(nullptr, row);
        EXPECT_EQ(BgSetData::GetUnitName(quest, nullptr, false, false, 2), c.unit);
        // The sky follows the stage of the map, whereas the steps are those of the tree stage on
        // all of these maps.
        EXPECT_EQ(BgSetData::GetSkyName(quest, nullptr, true, false, 2), "low_" + std::string(c.unit) + "bosssky");
        EXPECT_EQ(BgSetData::GetStepName(quest, nullptr, true, 0), "stagetreestep");
        EXPECT_EQ(BgSetData::GetBgmName(quest, nullptr, 0), c.music);
    }
    auto row = std::make_shared<Ivra::Http::Battle::BgSetBase>();
    row->stage_name = "mist";
    row->boss_effect = "boss";
    row->live_set = "live";
    const BgSetData set(row);
    const QuestData quest(nullptr, std::make_shared<Ivra::Http::Quest::QuestBase>());
    // A set's stage name goes before the map, and its boss effect is added at the end.
    EXPECT_EQ(BgSetData::GetUnitName(quest, &set, true, true, 0), "stagemistboss");
    const auto files = BgSetData::GetUseAssetPathList(quest, &set);
    EXPECT_EQ(files.size(), 8u + 2 + 3 + 1);
    EXPECT_EQ(files.back(), "live.asset");
}

}  // namespace
