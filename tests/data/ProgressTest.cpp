#include <gtest/gtest.h>

#include "data/cards/CollectWordData.h"
#include "data/cards/QuestProgress.h"
#include "engine/base/Settings.h"
#include "tests/data/MasterRows.h"

using namespace Ivra::Scenes::Common;
using namespace MasterRows;
using Engine::Settings;
using Ivra::CollectWordType;
using enum Ivra::MapElement;

namespace {

class ProgressTest : public World {
protected:
    std::shared_ptr<Ivra::Http::Quest::QuestInfo> FirstClear(int32_t questId) {
        auto quest = std::make_shared<Ivra::Http::Quest::QuestInfo>();
        quest->quest_id = questId;
        quest->is_first_clear = true;
        return quest;
    }
};

TEST(AreaProgressTest, KeepsTheFurthestStage) {
    AreaProgress areas;
    areas.addProgress(3001, 7, 8, 8);
    areas.addProgressPosition(3001, 7, 4);
    areas.addProgress(3001, 7, 5, 5);
    EXPECT_EQ(areas.getProgress(3001, 7).stageID, 8);
    EXPECT_EQ(areas.getProgress(3001, 7).challenge, 5);
    EXPECT_EQ(areas.getProgress(3001, 7).position, 4);
    areas.addProgress(3001, 7, 9, 9);
    EXPECT_EQ(areas.getProgress(3001, 7).stageID, 9);
    EXPECT_EQ(areas.getProgress(3001, 7).position, 4);
    EXPECT_EQ(areas.getProgress(3001, 8).stageID, -1);
    EXPECT_EQ(areas.pList.size(), 1u);
}

TEST_F(ProgressTest, AFirstClearOpensStages) {
    quests = {QuestRow(100100101), QuestRow(100001301), QuestRow(100100201)};
    quests[0].next_move_stages = {1001002, 5, 0};  // there is no stage 5
    quests[0].stage_id = 1001001;
    stages = {StageRow(1001002)};
    Load();
    QuestProgress progress;
    progress.updateQuestOpenList(nullptr, FirstClear(100100101));
    ASSERT_EQ(progress.stage_open_list.size(), 2u);
    EXPECT_TRUE(progress.isNewOpen(Fire, 1001002));
    EXPECT_TRUE(progress.isNewOpen(Fire, 0));
    EXPECT_FALSE(progress.isNewOpen(Event, 1001002));
    EXPECT_EQ(QuestProgress::prefsStageID(), 1001001);

    // The quest that opens the whole first map leads to no stage of its own.
    progress.updateQuestOpenList(nullptr, FirstClear(100001301));
    QuestProgress afterRestart;
    afterRestart.init();
    EXPECT_EQ(afterRestart.getAreaProgressStage(Tree, -1), 999999999);
    EXPECT_EQ(afterRestart.getAreaProgressStage(Fire, -1), 1001002);

    progress.updateQuestOpenList(nullptr, FirstClear(4711));  // a quest that the master doesn't know
    EXPECT_TRUE(progress.quest_open_stage_list.empty());

    // Guests play the quests of others.
    progress.SetMultiGuest(true);
    progress.updateQuestOpenList(nullptr, FirstClear(100100101));
    EXPECT_TRUE(progress.quest_open_stage_list.empty());
}

TEST_F(ProgressTest, TheMapComesBackAfterARestart) {
    Load();
    store().initQuestProgress();
    QuestProgress& progress = *store().GetQuestProgress();
    progress.updateStageID(Fire, -5);
    EXPECT_EQ(progress.mapID, Tree);
    EXPECT_EQ(progress.stageID, 1000001);

    progress.eventProgress->SetEventID(7);
    progress.updatePlayerPrefsID(Fire, 1001004);
    progress.updatePlayerPrefsID(AdvFire, 3001002);
    progress.setSquareState(1001004, QuestSquareStat::CLEAR_BOSS);
    progress.recordSquareStatus();
    progress.eventProgress->SetIsEventRecord(true);
    QuestProgress::SetPrefsCloudOpen(true);

    QuestProgress after;
    after.init();
    after.ResumeMapPrefs();
    EXPECT_TRUE(after.eventProgress->isEvent());
    EXPECT_EQ(after.getSquareState(1001004), QuestSquareStat::CLEAR_BOSS);
    EXPECT_EQ(after.getSquareState(1), QuestSquareStat::INVALID);
    EXPECT_EQ(after.getAreaProgress(AdvFire, 7).position, 3001002);
    EXPECT_EQ(QuestProgress::getPrefsStageID(), 1001004);
    progress.eventProgress->setAdventureMap(true);
    Settings::SetInt("StageEventMapID", 3001);
    EXPECT_EQ(QuestProgress::getPrefsStageID(), 3001002);

    QuestProgress::deleteProgress();
    EXPECT_EQ(QuestProgress::prefsMapID(), -1);
    EXPECT_FALSE(QuestProgress::prefsCloudOpen());
    EXPECT_EQ(progress.getSquareState(1001004), QuestSquareStat::INVALID);
    EXPECT_EQ(QuestProgress::getChallengeStageID(AdvFire, 7), 3001002);  // adventures outlive it
    Settings::SetInt("isCloudOpen", 2);
    EXPECT_FALSE(QuestProgress::prefsCloudOpen());
}

TEST_F(ProgressTest, WordCollection) {
    using enum CollectWordType;
    Ivra::Http::CollectWord::CollectWordBase event;
    event.id = 3;
    event.mission_terms = {{.mission_set_id = 21, .end_ts = 1}, {.mission_set_id = 22}, {.mission_set_id = 23}};
    const std::tuple<CollectWordType, const char*, const char*> asked[] = {
        {word, "いぬ", ""}, {word, "いぬ", ""},       {letter, "ぬく", ""},
        {letter, "", ""},   {theme, "12", ""},        {themeAndLength, "12", "4"},
        {theme, "x", ""},   {character, "20001", ""}, {bonusQuest, "9", ""}};
    std::vector<Ivra::Http::CollectWord::CollectWordMissionBase> rows = {
        {99, 21, static_cast<int32_t>(word), "いぬ", "", 10, 2}};
    for (const auto& [type, effect, sub] : asked) {
        rows.push_back({static_cast<int32_t>(rows.size()), 22, static_cast<int32_t>(type), effect, sub, 10, 2});
    }
    store().UpdateCollectWordData({event});
    store().UpdateCollectWordMissionData(rows);
    EXPECT_FALSE(CollectWordMasterData().collect);
    auto state = std::make_shared<Ivra::Http::CollectWord::CollectWordInfo>();
    state->base_id = 3;
    state->is_open = true;
    state->gold_ivra = 500;
    store().UpdateCollectWordEventData({state});
    using Clock = ZLKIT::Common::Time::Manager;
    Engine::Ref<Clock> clock;
    if (!Clock::Instance()) clock = Engine::SceneObject::Create("time")->AddComponent<Clock>();
    Clock::AddResponseTime(5000, 0);

    CollectWordMasterData collection;
    ASSERT_EQ(collection.missions.size(), std::size(asked));
    EXPECT_EQ(collection.eventPoint, 500);
    for (int i = 0; i < 3; ++i) collection.CollectWords("いぬ");
    collection.CollectWords("いす");
    EXPECT_EQ(collection.missions[0]->count, 2);  // at its most
    EXPECT_EQ(collection.missions[1]->count, 0);
    EXPECT_EQ(collection.getBonus, 20);
    collection.CollectLetter(u'ぬ');
    collection.CollectCharacter(30001, 20001);
    EXPECT_EQ(collection.getBonus, 40);
    EXPECT_EQ(collection.CollectTheme(12, 3), 1);
    EXPECT_EQ(collection.CollectTheme(12, 4), 2);
    EXPECT_EQ(collection.CollectTheme(12, 4), 2);  // the full one counts, too
    EXPECT_EQ(collection.getBonus, 80);
    collection.CollectBonusStage(9);
    EXPECT_EQ(collection.missions[8]->count, 1);
    EXPECT_EQ(collection.getBonus, 80);

    // An interrupted battle goes on with its counts.
    store().resumeData().data.collectWordMissionDataId = {1, 3};
    store().resumeData().data.collectWordMissionDataCount = {2};
    EXPECT_EQ(CollectWordMasterData().missions[0]->count, 2);
    EXPECT_EQ(CollectWordMasterData().missions[2]->count, 0);
    if (clock) Engine::SceneObject::Destroy(clock->gameObject);
    Step();
}

}  // namespace
