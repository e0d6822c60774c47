/*
 * Checks the store's smaller repositories: battle passes, the competition, the battle log, stamps,
 * emblems and the trial library. Rows and answers go in as JSON, and the tests ask what survives
 * when the same table is loaded again, when an answer names only some entries, or when the
 * settings are reloaded from disk. Passes and competitions that have to be running get an end that
 * is counted from Now().
 */
#include "api/battle/BattleResult.h"
#include "api/competition/Competition.h"
#include "api/event/Event.h"
#include "api/home/Home.h"
#include "api/master/Season.h"
#include "api/stamp/Stamp.h"
#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/store/model/BattlePassAdData.h"
#include "data/store/model/BattlePassData.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "data/store/model/CompetitionData.h"
#include "data/store/model/TrialLibraryData.h"
#include "engine/base/Settings.h"
#include "tests/data/StoreFixture.h"

using Ivra::Scenes::Common::BattlePass::RankCalculator;
using Ivra::Scenes::Result::BattlePass::BattlePassResultInfo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class StoreFeaturesTest : public StoreTest {
protected:
    // A pass that runs now, with ranks at 0, 100 and 300 points.
    std::string Pass(int32_t eventId, const std::string& more = "") {
        // What more holds goes in behind the ranks, so it has to begin with a comma. Only rank 3
        // is marked for advertising.
        return R"({"event_id": )" + std::to_string(eventId) + R"(, "start_ts": 1, "end_ts": )" +
               std::to_string(Now() + kYear) + R"(, "ranks": [
            {"rank": 1, "require_point": 0, "paid_rewards": [{"item_id": 1}]},
            {"rank": 2, "require_point": 100, "paid_rewards": [{"item_id": 2}, {"item_id": 3}]},
            {"rank": 3, "require_point": 300, "advertise": true, "paid_rewards": [{"item_id": 4}]}])" +
               more + "}";
    }
    void FinishBattle(int32_t points, bool isPaid) {
        using Info = Ivra::Http::Battle::BattlePassInfo;
        const Info info{.event_id = 5, .after_point = points, .is_paid_user = isPaid};
        passes.SetAfterBattlePassData(
            {std::make_shared<BattlePassResultInfo>(std::make_shared<const Info>(info)), nullptr});
    }

    Ivra::Util::Repository::BattlePassRepository& passes = store.BattlePassRepository();
};

TEST_F(StoreFeaturesTest, KnownPassesStayTheSameObjectsOverNewRows) {
    EXPECT_EQ(Load("battle_pass", "[" + Pass(5) + "," + Pass(6) + "]"), 2);
    const auto known = passes.GetBattlePassData(5);
    EXPECT_EQ(Load("battle_pass", "[" + Pass(7) + "," + Pass(5, R"(, "catalog_id": 8)") + "]"), 2);
    // Row 5 is written into the object that callers already hold, so known sees catalog 8. Pass 6
    // has no row any more and goes.
    EXPECT_EQ(passes.GetBattlePassData(5), known);
    EXPECT_EQ(known->CatalogId, 8);
    EXPECT_FALSE(passes.GetBattlePassData(6));
    EXPECT_THAT(passes.GetAllBattlePassList(), ElementsAre(known, passes.GetBattlePassData(7)));
}

TEST_F(StoreFeaturesTest, APassIsAdvertisedOnceAfterARankWasMissed) {
    Load("battle_pass", "[" + Pass(5) + "]");
    passes.UpdateHomeBattlePass(
        Answers<Ivra::Http::Home::BattlePassHomeButton>(R"([{"event_id": 5, "total_point": 50}])"));
    struct Case {
        int32_t points;
        bool isPaid, isAdvertised;
    };
    for (const Case& c : {Case{350, true, false}, Case{250, false, false}, Case{350, false, true}}) {
        // Rank 3 needs 300 points, so 350 points advertise it, but not to a player who has paid;
        // 250 points reach only rank 2. The reset at the end takes the result away, so that no
        // round sees the one before it.
        passes.SaveBeforeBattlePassRank();
        FinishBattle(c.points, c.isPaid);
        Engine::Settings::Flush();
        Restart();  // the result waits on the device
        EXPECT_EQ(passes.IsShowPremiumADDialog(), c.isAdvertised) << c.points;
        passes.ResetBeforeAfterRankValue(5);
        EXPECT_FALSE(passes.IsShowPremiumADDialog()) << c.points;
    }
    passes.SaveBeforeBattlePassRank();
    FinishBattle(150, false);
    EXPECT_FALSE(passes.GetCurrentBattlePassAdData()) << "rank 2 is reached, but isn't worth an advertisement";
    std::vector<int32_t> missed;
    for (const auto& reward : passes.GetADItemList(5)) missed.push_back(reward.item_id);
    // 150 points reach ranks 1 and 2, whose paid rewards are items 1, 2 and 3; item 4 needs 300
    // points.
    EXPECT_THAT(missed, ElementsAre(1, 2, 3));

    // Starts at -1 to show that the callback runs: pass 6 doesn't exist, so 0 is reported at once.
    int32_t result = -1;
    passes.ShowPremiumPassAdvertiseDialog(6, true, [&](int32_t index) { result = index; });
    EXPECT_EQ(result, 0);
}

TEST_F(StoreFeaturesTest, RanksOfAPass) {
    Load("battle_pass",
         R"([{"event_id": 5, "ranks": [{"rank": 1, "require_point": 0}, {"rank": 2, "require_point": 100},
        {"rank": 3, "require_point": 100}, {"rank": 4, "require_point": 250, "special_name": "x"}]}])");
    const RankCalculator calculator(passes.GetBattlePassData(5)->Ranks);
    EXPECT_EQ(calculator.GetRank(99)->RankIndex(), 1);
    // Of two ranks with the same points the later one holds: 100 points give rank 3, not 2.
    EXPECT_EQ(calculator.GetRank(100)->RankIndex(), 3);
    EXPECT_EQ(calculator.GetNextRank(100)->RankIndex(), 4);
    EXPECT_FALSE(calculator.GetNextRank(250));
    // Rank 3 begins at 100 and rank 4 at 250, so 175 points are 75 of 150 on the way, with 75
    // left. In the last rank there is no next one and the progress is full.
    EXPECT_FLOAT_EQ(calculator.GetNextRankProgress(175), 0.5f);
    EXPECT_EQ(calculator.GetNextRankProgress(250), 1);
    EXPECT_EQ(calculator.GetNextRankRemainPoint(175), 75);
    EXPECT_EQ(calculator.GetNextSpNameRank(calculator.GetRank(0))->RankIndex(), 4);
    EXPECT_FALSE(calculator.GetNextSpNameRank(calculator.GetLastSpNameRank()));
    EXPECT_FALSE(calculator.GetRank(-1));
}

TEST_F(StoreFeaturesTest, TheCompetitionColoursTheHomeScreen) {
    using namespace Ivra::Http::Competition;
    auto& competitions = store.CompetitionRepository();
    const auto time = [](int64_t fromNow) { return std::to_string(Now() + fromNow); };
    EXPECT_EQ(competitions.GetAvailableCompetitionBG(), "bg_home_002.png");
    EXPECT_FALSE(competitions.IsShowCompetitionDialog());
    Load("competition", R"([{"competition_id": 1, "start_ts": 0, "end_ts": )" + time(kYear) + R"(},
        {"competition_id": 2, "start_ts": 1, "end_ts": )" +
                            time(kYear) + R"(, "rounds": [
            {"round": 1, "start_ts": 1, "aggregate_ts": 2, "result_ts": 3},
            {"round": 2, "start_ts": 3, "aggregate_ts": )" +
                            time(kYear) + R"(, "result_ts": )" + time(kYear) + "}]}]");
    // Competition 1 has start 0 and no rounds and is passed over for number 2. There round 1 is
    // over, and round 2 is aggregated only in a year.
    EXPECT_EQ(competitions.GetAvailableCompetitionData()->CompetitionId, 2);
    competitions.UpdateCompetitionEventInfo(Answer<CompetitionEventInfo>(R"({"competition_id": 2, "round_infos": [
        {"round": 1, "status": 3, "lotted_team_id": 1}, {"round": 2, "status": 1}]})"));

    // First the introduction, then the result of round 1, then the draw for round 2.
    EXPECT_TRUE(competitions.IsShowCompetitionDialog());
    competitions.UpdateIntroduction(true);
    EXPECT_FALSE(competitions.IsCheckedResult());
    competitions.UpdateCheckedResult(1);
    EXPECT_TRUE(competitions.IsShowCompetitionDialog());
    // The round is taken before the update to show that the answer changes the object in place.
    // Once the team is drawn no dialog is left, and the background isn't the default any more.
    const auto round = competitions.GetAvailableRoundInfo();
    competitions.UpdateRoundInfo(*Answer<CompetitionRoundInfo>(R"({"round": 2, "status": 1, "lotted_team_id": 2})"));
    EXPECT_TRUE(round->IsSelected());
    EXPECT_FALSE(competitions.IsShowCompetitionDialog());
    EXPECT_EQ(competitions.GetAvailableCompetitionBG(), "bg_home_004.png");

    // Whoever had no team has no part in the result.
    competitions.UpdateCheckedResult(0);
    EXPECT_FALSE(competitions.IsCheckedResult());
    // This answer names no team, so round 1 has no result to look at and counts as checked
    // although the mark was just set back to 0.
    competitions.UpdateRoundInfo(*Answer<CompetitionRoundInfo>(R"({"round": 1, "status": 3})"));
    EXPECT_TRUE(competitions.IsCheckedResult());

    // The next one has results of its own, but explains nothing anew.
    competitions.UpdateCheckedResult(1);
    competitions.UpdateCompetitionEventInfo(Answer<CompetitionEventInfo>(R"({"competition_id": 3, "round_infos": [
        {"round": 1, "status": 3, "lotted_team_id": 1}]})"));
    // The mark for round 1 belonged to competition 2 and is dropped with it; the mark for the
    // introduction stays.
    EXPECT_FALSE(competitions.IsCheckedResult());
    EXPECT_TRUE(competitions.IsCheckedIntroduction());
}

TEST_F(StoreFeaturesTest, TheBattleLogSurvivesARestart) {
    auto& log = store.BattleLogRepository();
    for (const auto& [turn, combo] : {std::pair{1, 0}, {2, 4}, {3, 2}}) log.AddCombo(turn, combo);
    EXPECT_EQ(Engine::Settings::GetString("LogComboList"), "0,4,2");
    // The log has three entries: a length of 2 cuts nothing, a length of 5 adds two zeros.
    log.CheckLengthMergeZero(2);
    log.CheckLengthMergeZero(5);
    // A second repository reads what the first one wrote to the settings, so Clear has to empty
    // the setting as well as the list.
    Ivra::Util::Repository::BattleLogRepository later;
    later.Load();
    EXPECT_THAT(later.GetComboArray(), ElementsAre(0, 4, 2, 0, 0));
    EXPECT_TRUE(later.HasComboLog(5));
    log.Clear();
    later.Load();
    EXPECT_THAT(later.GetComboArray(), IsEmpty());
}

TEST_F(StoreFeaturesTest, StampsKeepTheirMarks) {
    auto& stamps = store.StampRepository();
    Load("stamp", R"([{"stamp_id": 1, "se_name": "a"}, {"stamp_id": 2}])");
    EXPECT_TRUE(stamps.UpdateUserHasStampData({1, 9}));
    EXPECT_FALSE(stamps.UpdateUserHasStampData({1}));
    EXPECT_TRUE(stamps.UpdateAvailablePurchaseStampData({2}));
    Load("stamp", R"([{"stamp_id": 1, "se_name": "b"}, {"stamp_id": 3}])");
    EXPECT_TRUE(stamps.GetStampData(1)->UserHave);
    // Unlike a battle pass, a known stamp keeps its old values when its row changes; only missing
    // stamps go and new ones come.
    EXPECT_EQ(stamps.GetStampData(1)->SeName, "a");
    EXPECT_FALSE(stamps.GetStampData(2));
    EXPECT_TRUE(stamps.UpdateAvailablePurchaseStampData({3}));
    EXPECT_TRUE(stamps.UpdateAvailablePurchaseStampData({}));
    EXPECT_THAT(stamps.GetAvailablePurchaseStampList(), IsEmpty());

    auto& decks = store.UserStampDeckRepository();
    decks.Update(Answers<Ivra::Http::Stamp::StampDeck>(R"([{"deck_no": 1, "stamp_ids": [1]}, {"deck_no": 2}])"));
    decks.Update(Answers<Ivra::Http::Stamp::StampDeck>(R"([{"deck_no": 2, "stamp_ids": [3, 0]}])"));
    EXPECT_THAT(decks.GetDeck(2)->StampIds, ElementsAre(3, 0));
    // The second answer names only deck 2, so deck 1 keeps its stamps.
    EXPECT_THAT(decks.GetDeck(1)->StampIds, ElementsAre(1));
}

TEST_F(StoreFeaturesTest, EmblemsGoByRank) {
    const auto& tiers = store.UserLevelTierRepository();
    EXPECT_EQ(tiers.GetEmblemName(5), "spr_dan_base_000.png");
    Load("user_level_tier", R"([{"require_level": 1, "emblem_image_name": "a"},
        {"require_level": 10, "emblem_image_name": "b"}, {"require_level": 20, "emblem_image_name": "c"}])");
    // Level 0 lies below the lowest tier, so the default picture is used as if there were no
    // table. Level 15 lies between 10 and 20 and takes the tier of 10.
    EXPECT_EQ(tiers.GetEmblemName(0), "spr_dan_base_000.png");
    EXPECT_EQ(tiers.GetEmblemName(15), "b");
}

TEST_F(StoreFeaturesTest, TheLibraryGroupsTrialsByTheirCards) {
    using Ivra::Http::Event::EventInfo;
    Load("cards", R"([{"base_id": 1, "element": 1, "rarity": 5}, {"base_id": 2, "element": 1, "rarity": 4},
                      {"base_id": 3, "element": 2, "rarity": 3}])");
    Load("events", R"([{"event_id": 10, "event_type": 7, "card_id": 1}, {"event_id": 11, "event_type": 1, "card_id": 1},
        {"event_id": 12, "event_type": 1, "card_id": 2}, {"event_id": 13, "event_type": 1, "card_id": 3},
        {"event_id": 14, "event_type": 7, "card_id": 3}, {"event_id": 15, "event_type": 1, "card_id": 99}])");
    auto& library = store.TrialLibraryRepository();
    // Event 77 has no row and card 99 of trial 15 none either, so both fall out, and trial 10 is
    // listed once although it is added again.
    library.UpdateLibraryTrialDisplay({10, 11, 13, 12, 14, 15, 77});
    library.AddLibraryTrialDisplay(10);
    library.UpdateTrialLibraryData(Answers<EventInfo>(R"([{"event_id": 12}])"),
                                   Answers<EventInfo>(R"([{"event_id": 13}])"));
    std::vector<int32_t> events;
    for (const auto& trial : library.GetAllTrialLibraryDataList()) {
        events.push_back(trial->eventData->master->event_id);
        EXPECT_EQ(trial->trialData != nullptr, events.back() == 12 || events.back() == 13);
    }
    // Trials are grouped by element. In element 1 trial 12 with rarity 4 comes before 11 with
    // rarity 5, although it was named later; element 2 follows with 13 and 14.
    EXPECT_THAT(events, ElementsAre(10, 12, 11, 13, 14)) << "trial 14 came after others of its element";

    EXPECT_FALSE(library.IsShowTrialLibraryBadge());
    // The badge shows once this mark is set and the user's points stand at their maximum, 5 of 5.
    library.TrialPointUpdateBadgeStatus = true;
    store.UpdateUser(
        Answer<Ivra::Http::User::UserInfo>(R"({"library_point_info": {"library_point": 5, "library_point_max": 5}})"));
    EXPECT_TRUE(library.IsShowTrialLibraryBadge());
}

}  // namespace
