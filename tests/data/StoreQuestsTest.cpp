/*
 * Checks quests, stages, areas, waves, rewards, trials and adventures in the store. Master rows
 * say what exists, answers add what the player has done, and the tests read the two joined. The
 * long ids carry meaning: a stage id is the map id times 1000 plus the stage's number, and a quest
 * id is the stage id times 100 plus its level, so quest 100101302 is level 2 of stage 13 on map
 * 1001.
 */
#include "api/card/Card.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "api/quest/Quest.h"
#include "data/cards/EnemyData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "tests/data/StoreFixture.h"

using Ivra::Http::Event::EventInfo;
using Ivra::Http::Quest::Area;
using Ivra::Http::Quest::QuestInfo;
using Ivra::Http::Quest::Stage;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class StoreQuestsTest : public StoreTest {
protected:
    struct Reward {
        int32_t itemId, slot, num;
        bool operator==(const Reward&) const = default;
    };
    std::vector<Reward> RewardsOf(int32_t questId) {
        std::vector<Reward> rewards;
        for (const auto& reward : store.GetQuestClearRewardListAll(questId)) {
            rewards.push_back({reward->master->item_id, reward->master->slot_no, reward->master->num});
        }
        return rewards;
    }
    std::vector<int32_t> IdsOf(const std::vector<std::shared_ptr<EventInfo>>& trials) {
        std::vector<int32_t> ids;
        for (const auto& trial : trials) ids.push_back(trial->event_id);
        return ids;
    }
};

TEST_F(StoreQuestsTest, ClearLevelsLeaveOutEventsOnTheFirstMaps) {
    Load("quests", R"([{"quest_id": 100101301, "map_id": 1001, "stage_id": 1001013, "difficulty": 1},
        {"quest_id": 100101302, "map_id": 1001, "stage_id": 1001013, "difficulty": 2},
        {"quest_id": 100300101, "map_id": 1003, "stage_id": 1003001, "difficulty": 1, "event_id": 5},
        {"quest_id": 110100101, "map_id": 1101, "stage_id": 1101001, "difficulty": 1, "event_id": 5}])");
    // The arguments are map, level and the stage's number within the map, so 13 stands for stage
    // 1001013.
    EXPECT_FALSE(store.isQuestClear(1001, 1, 13));
    store.UpdateQuestData(Answers<QuestInfo>(R"([{"quest_id": 100101301, "is_clear": true}, null, {"quest_id": 3},
        {"quest_id": 100101302, "is_clear": true}, {"quest_id": 100300101, "is_clear": true},
        {"quest_id": 110100101, "is_clear": true}])"));
    EXPECT_TRUE(store.isQuestClear(1001, 1, 13));
    EXPECT_EQ(store.getClearLevel(1001013), 0) << "the list is only made when somebody asks for it";
    store.makeClearQuestList();
    EXPECT_EQ(store.getClearLevel(1001013), 2);
    // Both event quests are cleared, but the one on map 1003 counts for nothing, while the one on
    // map 1101 gives its stage level 1.
    EXPECT_EQ(store.getClearLevel(1003001), 0);
    EXPECT_EQ(store.getClearLevel(1101001), 1);
    EXPECT_EQ(store.GetQuestDataListByEventId(5).size(), 2u);
}

TEST_F(StoreQuestsTest, StagesAndAreasTakeTheAnswersOver) {
    Load("stages", R"([{"map_id": 1001, "stage_id": 1001001}, {"map_id": 2000, "stage_id": 2000001}])");
    Load("quests", R"([{"quest_id": 100100101}])");
    // The result counts the two answers, not the matches: stage 2000001 belongs to map 2000 and
    // gets nothing from an answer that names 1001. The quest list inside the first answer clears
    // the quest as well.
    EXPECT_EQ(store.UpdateStageData(Answers<Stage>(R"([{"map_id": 1001, "stage_id": 1001001,
        "quest_list": [{"quest_id": 100100101, "is_clear": true}]}, {"map_id": 1001, "stage_id": 2000001}])")),
              2);
    EXPECT_TRUE(store.isStageClear(1001, 1001001));
    EXPECT_TRUE(store.isQuestClear(1001, 1, 1));
    EXPECT_FALSE(store.GetStageData(2000001)->individual) << "the answer named another map";
    store.DeleteStageDatas(2000);
    EXPECT_FALSE(store.GetStageData(2000001));
    EXPECT_TRUE(store.GetStageBaseByStageId(2000001));

    const auto areas = Answers<Area>(R"([{"map_id": 1001, "area_id": 2, "level": 3}, {"map_id": 0, "area_id": 1}])");
    EXPECT_EQ(store.UpdateAreaData(areas), 1);
    EXPECT_EQ(store.UpdateAreaData(std::nullopt), 0);
    EXPECT_EQ(store.GetAreaData(1001, 2)->level, 3);
    // An area that no answer named still gives an object with its number, not null.
    EXPECT_EQ(store.GetAreaData(1001, 7)->area_id, 7);
    store.updateAreaLevel(1001, 2, 1);
    // The first call keeps 1, and 5 doesn't replace it. After initAreaLevel -1 says that nothing
    // is kept.
    store.updateAreaLevel(1001, 2, 5);
    EXPECT_EQ(store.GetAreaLevel(1001, 2), 1) << "the level before the first change";
    store.initAreaLevel();
    EXPECT_EQ(store.GetAreaLevel(1001, 2), -1);
    EXPECT_EQ(store.GetMapName(77), "");
}

TEST_F(StoreQuestsTest, WavesAndMissionsComeInTheOrderOfTheirIds) {
    Load("enemies", R"([{"base_id": 4}])");
    // These ids are too large for 32 bits. The rows come as 3 before 1, and the waves are given
    // back sorted.
    Load("waves",
         R"([{"uniq_id": 9000000003, "quest_id": 5, "boss_enemy_id": 4}, {"uniq_id": 9000000001, "quest_id": 5},
                      {"uniq_id": 9000000002, "quest_id": 6}])");
    const auto waves = store.GetWaveDataByQuestId(5);
    ASSERT_EQ(waves.size(), 2u);
    EXPECT_EQ(waves[0], store.GetWaveDataByUniqueId(9000000001));
    EXPECT_EQ(store.GetQuestBossEnemy(5)->master->base_id, 4);
    EXPECT_FALSE(store.GetQuestBossEnemy(6));
    Load("missions", R"([{"mission_id": 3, "quest_id": 5}, {"mission_id": 2, "quest_id": 5}])");
    EXPECT_EQ(store.GetMissionDataByQuestId(5)[0]->master->mission_id, 2);
}

TEST_F(StoreQuestsTest, RewardsAreListedOnceAndTheMasterStaysAsItIs) {
    Load("cards", R"([{"base_id": 900, "rarity": 5}])");
    Load("rewards", R"([{"pack_id": 1, "slot_no": 7, "item_type": 2, "item_id": 5001, "num": 3},
        {"pack_id": 1, "item_type": 3, "item_id": 5001}, {"pack_id": 1, "item_type": 1, "item_id": 900},
        {"pack_id": 2, "item_type": 3, "item_id": 1}, {"pack_id": 3, "item_type": 2, "item_id": 30},
        {"pack_id": 4, "item_type": 2, "item_id": 40}, {"pack_id": 6, "item_type": 2, "item_id": 60}])");
    Load("quests", R"([{"quest_id": 11, "reward_id": 1, "play_condition": {"solo": true}, "clear_reward_list": [
        {"reward_type": 1, "quest_reward_pack_id": 2}, {"reward_type": 5, "quest_reward_pack_id": 3},
        {"reward_type": 4, "quest_reward_pack_id": 4}, {"reward_type": 6, "quest_reward_pack_id": 6}]}])");
    // The slot number is overwritten with a key for sorting, largest first: 10000000 for item type
    // 3, 5000000 for a card of rarity 5, otherwise the item's id. Item 5001 stands twice in pack 1
    // and is kept once. Of the clear rewards, types 5 and 6 are left out, so 30 and 60 are
    // missing.
    const std::vector<Reward> expected{{1, 10000000, 0}, {900, 5000000, 0}, {5001, 5001, 0}, {40, 40, 0}};
    EXPECT_EQ(RewardsOf(11), expected);
    // Asked again, since changes to shared rows would show the second time: the keys and the
    // zeroed num belong to copies, and the master keeps slot 7 and num 3.
    EXPECT_EQ(RewardsOf(11), expected);
    const auto& row = *store.SeekQuestRewardDataByPackId(1)[0]->master;
    EXPECT_EQ(row.num, 3);
    EXPECT_EQ(row.slot_no, 7);
    EXPECT_THAT(RewardsOf(12), IsEmpty());
}

TEST_F(StoreQuestsTest, ATrialListsTheRewardsOfAllItsQuests) {
    Load("rewards", R"([{"pack_id": 1, "item_type": 2, "item_id": 10}, {"pack_id": 2, "item_type": 2, "item_id": 20},
                        {"pack_id": 4, "item_type": 2, "item_id": 40}])");
    Load("quests", R"([{"quest_id": 11, "event_id": 5, "reward_id": 1, "first_clear_reward_id": 99,
            "first_clear_reward_type": 2, "clear_reward_list": [{"reward_type": 4, "quest_reward_pack_id": 4}]},
        {"quest_id": 12, "event_id": 5, "reward_id": 2}])");
    auto trial = Answer<EventInfo>(R"({"event_id": 5, "quest_list": [{"quest_id": 11}, {"quest_id": 12}]})");
    store.TrialEventRepository().LibraryEventList = {trial};
    // Quest 12 is asked, but quest 11 of the same event gives its rewards too. There is no pack
    // 99: the first-clear reward goes in as an item of its own.
    EXPECT_EQ(RewardsOf(12), (std::vector<Reward>{{99, 99, 0}, {40, 40, 0}, {20, 20, 0}, {10, 10, 0}}));
    // The store holds this same record, so the change takes effect at once. In a cleared trial the
    // first-clear reward and the clear reward of type 4 are gone; packs 1 and 2 remain.
    trial->is_clear = true;
    EXPECT_EQ(RewardsOf(12), (std::vector<Reward>{{20, 20, 0}, {10, 10, 0}}));
}

// The player clears a level on all stages of a map before he goes on to the next one.
TEST_F(StoreQuestsTest, ProgressOnAMap) {
    // In the first case stages 1 and 2 are cleared up to level 3 and stage 3 only up to 1, so
    // level 2 of stage 3 comes next. In the second the stages differ in their number of levels,
    // and stage 1 lags behind with level 4.
    struct Case {
        std::vector<std::vector<bool>> stages;  // for each stage which of its quests are cleared
        int32_t stage, level;                   // what comes next; 0: nothing
    };
    for (const Case& c :
         {Case{{{1, 1, 1, 0}, {1, 1, 1, 0}, {1, 0, 0, 0}}, 3, 2}, Case{{{1, 1, 1, 0}, {1, 1, 1, 1, 1, 0}}, 1, 4},
          Case{{{0, 0}, {1, 0}}, 1, 1}, Case{{{1, 1}, {1, 1}}, 0, 0}}) {
        std::string rows = "[", answers = "[", quests = "[";
        for (size_t i = 0; i < c.stages.size(); ++i) {
            const std::string stageId = std::to_string(1001001 + i);
            const char* comma = i > 0 ? "," : "";
            rows += comma + std::string(R"({"map_id": 1001, "stage_id": )") + stageId + "}";
            answers += comma + std::string(R"({"map_id": 1001, "is_open": true, "stage_id": )") + stageId +
                       R"(, "quest_list": [)";
            for (size_t level = 0; level < c.stages[i].size(); ++level) {
                const std::string questId = std::to_string(100100000 + (i + 1) * 100 + level + 1);
                answers += (level > 0 ? "," : "") + std::string(R"({"quest_id": )") + questId + R"(, "is_clear": )" +
                           (c.stages[i][level] ? "true}" : "false}");
                // This list runs on over all stages, so the comma depends on what is in it already
                // and not on the level; the opening bracket alone makes a size of 1.
                quests += (quests.size() > 1 ? "," : "") + std::string(R"({"quest_id": )") + questId + "}";
            }
            answers += "]}";
        }
        Load("stages", rows + R"(, {"map_id": 1001, "stage_id": 1001000}])");  // a stage that isn't open
        Load("quests", quests + "]");
        store.UpdateStageData(Answers<Stage>(answers + "]"));
        const auto next = store.GetProgressQuestDataList();
        if (c.stage == 0) {
            EXPECT_THAT(next, IsEmpty());
        } else {
            ASSERT_EQ(next.size(), 1u);
            EXPECT_EQ(next[0]->master->quest_id, 100100000 + c.stage * 100 + c.level);
        }
    }
}

TEST_F(StoreQuestsTest, ProgressIsListedByLevelThenByStage) {
    Load("stages", R"([{"map_id": 1001, "stage_id": 1001005}, {"map_id": 1002, "stage_id": 1002003},
                       {"map_id": 1000, "stage_id": 1000001, "quest_list": [100000101]},
                       {"map_id": 1102, "stage_id": 1102004, "quest_list": [110200401]}])");
    Load("quests", R"([{"quest_id": 100100502}, {"quest_id": 100200301}])");
    EXPECT_EQ(store.GetNewContinentProgress(), 100000101);
    store.UpdateStageData(Answers<Stage>(R"([
        {"map_id": 1001, "stage_id": 1001005, "force_open": true, "quest_list": [{"quest_id": 100100502}]},
        {"map_id": 1002, "stage_id": 1002003, "is_open": true, "quest_list": [{"quest_id": 100200301}]},
        {"map_id": 1102, "stage_id": 1102004, "quest_list": [{"quest_id": 110200401}]}])"));
    // Level decides before stage: quest 100200301 is level 1 and comes before level 2 of the lower
    // stage 1001005. A stage opened by force counts like an open one.
    const auto next = store.GetProgressQuestDataList();
    EXPECT_THAT(next, ElementsAre(store.GetQuestData(100200301), store.GetQuestData(100100502)));
    // Before the answers the number came from stage 1000001; now the stage on map 1102 gives it,
    // although the quests table has no such row.
    EXPECT_EQ(store.GetNewContinentProgress(), 110200401);
}

TEST_F(StoreQuestsTest, AttentionLastsFromItsStartToItsEnd) {
    struct Case {
        int64_t start, end;  // from now on; 0: no bound
        bool isOn;
    };
    // With neither bound there is no attention; one bound is enough and leaves the other side
    // open.
    for (const Case& c :
         {Case{0, 0, false}, Case{-kYear, 0, true}, Case{kYear, 0, false}, Case{0, kYear, true}, Case{0, -kYear, false},
          Case{-kYear, kYear, true}, Case{kYear, 2 * kYear, false}, Case{-2 * kYear, -kYear, false}}) {
        // 0 goes in as it is, or it would turn into the present moment.
        const auto time = [](int64_t fromNow) { return std::to_string(fromNow == 0 ? 0 : Now() + fromNow); };
        Load("events", R"([{"event_id": 5, "attention_priority": 3, "attention_start_ts": )" + time(c.start) +
                           R"(, "attention_end_ts": )" + time(c.end) + "}]");
        // The result is the priority from the master row, 3, and not just yes or no; the trial
        // itself brings only its id.
        EXPECT_EQ(store.IsAttentionTrial(EventInfo{.event_id = 5}), c.isOn ? 3 : 0) << c.start << ", " << c.end;
    }
    EXPECT_EQ(store.IsAttentionTrial(EventInfo{.event_id = 6}), 0);
}

TEST_F(StoreQuestsTest, TrialsAreSortedByWhatMattersMost) {
    Load("events", R"([{"event_id": 1, "event_type": 1, "trial_rarity": 5}, {"event_id": 2, "event_type": 10},
        {"event_id": 3, "event_type": 1, "trial_rarity": 5}, {"event_id": 4, "event_type": 7},
        {"event_id": 5, "event_type": 11}, {"event_id": 6, "event_type": 7}])");
    store.UpdatePlayableTrialEventList(Answers<EventInfo>(R"([{"event_id": 1}, {"event_id": 2, "is_beginner": true},
        {"event_id": 3}, {"event_id": 4}])"));
    store.AddPlayableTrialEventList(Answer<EventInfo>(R"({"event_id": 1, "luk": 8})"));
    store.UpdateOpenningTrialEventList(Answers<EventInfo>(R"([{"event_id": 6, "is_library": true}])"));
    store.AddExtraTrialEventList(Answer<EventInfo>(R"({"event_id": 5})"));
    // Trial 4, of event type 7, is left out here and below. Trial 1 was replaced by the later
    // answer and moved behind 3.
    EXPECT_THAT(IdsOf(store.GetPlayableTrialEventList()), ElementsAre(2, 3, 1));
    // The trial for beginners leads, then 6 from the library, then 5 and at last the two of event
    // type 1.
    EXPECT_THAT(IdsOf(store.GetSortedTrialDataList()), ElementsAre(2, 6, 5, 3, 1));

    store.UpdateTrialDataMapId(Answers<EventInfo>(R"([{"event_id": 6}, {"event_id": 3}, {"event_id": 1}])"), 0);
    EXPECT_THAT(IdsOf(store.getTrialDatasByMapId(0)), ElementsAre(1, 3)) << "the player reopened trial 6";
    EXPECT_FALSE(store.GetTrialData(6, 0));

    store.UpdateUnplayableTrialEventList(Answers<EventInfo>(R"([{"event_id": 1, "trial_start_ts": 1},
        {"event_id": 2, "trial_start_ts": 9000000000000}, {"event_id": 3, "trial_start_ts": 1, "is_open": true}])"));
    // An open trial comes first, then one that has yet to start, then one whose start has passed:
    // 9000000000000 lies ahead of the fixture's clock, 1 behind it.
    EXPECT_THAT(IdsOf(store.GetSortedUnplayableTrialDataList()), ElementsAre(3, 2, 1));
}

TEST_F(StoreQuestsTest, TheRareBossOfAnAdventure) {
    using Ivra::Http::Adventure::AdventureInfo;
    Load("cards", R"([{"base_id": 20001, "evolve_base_id": 20001}])");
    Load("quests", R"([{"quest_id": 11, "event_id": 5}])");
    Load("waves", R"([{"uniq_id": 1, "quest_id": 11}, {"uniq_id": 2, "quest_id": 11, "wave_type": 4}])");
    Load("adventures", R"([{"event_id": 5}])");
    // Two rows name quest 11 and the first one counts. It lets the boss appear before the clear
    // only with a boost, and after the clear only without one. By the second row the boss would
    // appear before the clear without any boost.
    Load("adventure_boss_appears", R"([{"quest_id": 11, "cleared_boss_appear": true,
        "uncleared_boss_appear_boosted": true}, {"quest_id": 11, "uncleared_boss_appear": true}])");
    const auto isActive = [&](int64_t wave) {
        return store.AdventureBossActive(*store.GetQuestData(11), *store.GetWaveDataByUniqueId(wave));
    };
    EXPECT_TRUE(isActive(1));
    EXPECT_FALSE(isActive(2)) << "the adventure isn't open";
    const auto adventure = Answer<AdventureInfo>(R"({"base_id": 5, "is_open": true, "enter_stage_id": 7,
        "chara_uprate_list": [{"card_base_id": 20001}]})");
    store.AdventureDataRepository().UpdateAdventureData({adventure});
    EXPECT_EQ(store.AdventureDataRepository().GetEventID(7), 5);
    EXPECT_FALSE(isActive(2));
    store.InitUserCardData();
    store.UpdateUserCardDataList(Answers<Ivra::Http::Card::CardInfo>(R"([{"card_id": 1, "base_id": 20001}])"));
    store.UpdateDeckData(Answer<Ivra::Http::Card::Deck>(R"({"deck_no": 1, "cards": [null, {"card_id": 1}]})"));
    EXPECT_TRUE(isActive(2)) << "a card of the deck attracts the boss";
    adventure->is_clear = true;
    // Card 20001 still boosts, and the first row names no boosted appearance after the clear;
    // without the deck the plain one applies.
    EXPECT_FALSE(isActive(2));
    store.ClearDeckData();
    EXPECT_TRUE(isActive(2));
}

}  // namespace
