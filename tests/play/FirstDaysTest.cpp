#include <algorithm>

#include "battle/flow/GameManager.h"
#include "battle/party/PlayerManager.h"
#include "engine/ui/EventSystem.h"
#include "tests/play/TutorialRoad.h"

using Ivra::Util::Context;

// Three days of a new player who skips nothing: all that greets him, all lessons, the story. He has what he should have
// at the end of each: nothing is lost, nothing comes twice.
class FirstDaysTest : public TutorialRoad {
protected:
    using Scenes = std::vector<std::string>;

    FirstDaysTest() {
        ShowBanners();
        ShowCompetition();
        ShowBoard();
        TellStory();
    }

    void PassTutorial() {
        StartClient();
        GoToTheFirstLesson();
        FightAsShown();
        TapUntil("BringUp.Evolve", {"btnNext", "closeBtn"});
        Play("wait 1\ntap btnEvolve\nscene BringUp.EvolveEffect");
        TapUntil("Battle", {"closeBtn", "btnEntry"});
        GoFromTheSecondBattleToTheFirstDraw();
        TapUntil("Common.Drama", {"btnNext", "btnTap", "btnSkip", "closeBtn", "btnClose", "closeButton"});
        GoHomeFromTheLastTalk();
    }

    // Reads whatever comes by itself until nothing does any more, and names it.
    Scenes ReadAll() {
        Scenes read;
        for (int quiet = 0, taps = 0; quiet < 3 && taps < 200; ++taps) {
            const std::string scene = SceneName();
            if (scene == "Connection") {
                quiet = 0;
            } else if (scene == "Home") {
                ++quiet;
            } else {
                quiet = 0;
                if (read.empty() || read.back() != scene) {
                    read.push_back(scene);
                    Look("wait 1");
                }
                for (const char* button :
                     {"btnSkip", "nextButton", "endButton", "vsNextButton", "startButton", "homeButton", "closeBtn",
                      "cancelBtn", "btnClose", "btn_m_brown", "closeButton"}) {
                    if (Engine::EventSystem::Tap(button).empty()) break;
                }
            }
            Wait(0.7);
        }
        EXPECT_EQ(SceneName(), "Home");
        return read;
    }
    void Look(const char* script) {
        Play(script);
        TakePicture("day" + std::to_string(day_) + "_" + std::to_string(++pictures_));
    }
    // With the lessons that wait there.
    void Visit(const char* button, const std::string& scene) {
        Play((std::string("tap ") + button + "\nwait 1").c_str());
        TapUntil(scene, {"closeBtn"});
        Look("wait 1");
        TapUntil(scene, {"closeBtn"});
    }

    // Through all that lies over the place, and what may open there a moment later.
    void ReturnTo(const std::string& place) {
        for (int times = 0; times < 2; ++times) {
            TapUntil(place, {"btnNext", "closeBtn", "btnClose", "btn_m_brown", "btnCancel", "closeButton"});
            Play("wait 3");
        }
        TapUntil(place, {"closeBtn", "btn_m_brown", "closeButton"});
    }
    // With the story before and after it, and back there. However badly his cards are placed, he wins.
    void WinABattleOf(const std::string& quest, const std::string& place) {
        Look(("tap " + quest + "\nscene Map.Quest.Entry\nwait 1").c_str());
        Play("tap entrySingle/btnEntry\nscene Battle\nwait 1");
        for (int tries = 0; tries < 200 && !PlayToTheEnd(3); ++tries) {
            if (const auto* const game = Ivra::Scenes::Battle::GameManager::Instance(); game && game->playerManager)
                game->playerManager->SetHp(game->playerManager->AverageMaxHp(), 0);
            if (!Engine::EventSystem::Tap("_skipButton").empty()) Engine::EventSystem::Tap("skipButton");
        }
        ReturnTo(place);
        Look("wait 1");
    }

    // The client knows what he has; neither another visit at home nor another start of the game changes it.
    void EndDay() {
        const Ledger evening = Booked();
        EXPECT_EQ(Differences(Shown(), evening), "");
        ComeHomeAgain();
        EXPECT_EQ(ReadAll(), Scenes());
        Return();
        Play("scene Map.HomeBannerDialog");
        EXPECT_EQ(ReadAll(), Scenes{"Map.HomeBannerDialog"});
        EXPECT_EQ(Differences(Booked(), evening), "");
        EXPECT_EQ(Differences(Shown(), evening), "");
    }
    Scenes BeginNextDay() {
        Clock::Pass(Clock::kDay);
        ++day_;
        pictures_ = 0;
        ComeHomeAgain();
        return ReadAll();
    }

    static constexpr int32_t kTicket = 204002;

    int day_ = 1, pictures_ = 0;
};

TEST_F(FirstDaysTest, NothingIsLostAndNothingComesTwice) {
    PassTutorial();
    const auto count = [](const Scenes& scenes, const char* scene) { return std::ranges::count(scenes, scene); };
    const Scenes welcome = ReadAll();
    EXPECT_EQ(welcome, (Scenes{"Map.HomeBannerDialog", "Tutorial.Dialog"}));

    // The word tree leads to the lottery.
    Play("tap wordTree/button");
    TapUntil("GachaList", {"closeBtn"});
    Look("tap lottery1\nwait 1");
    Play(R"(tap btnGachaSp
            scene Common.PopupItemUseCommon
            tap btnExecute
            scene Gacha.ResultFree)");
    TapUntil("GachaList", {"btnNext", "closeBtn", "btnClose"});
    Play("wait 1\ntap toggleMap");
    ReadAll();
    EXPECT_EQ(Owned(kTicket), 1) << "of the first day";
    TakePresents();
    Visit("btnMission", "Map.Mission");
    Play(R"(tap btnBatchAcquisition
            scene Map.Exchange.ItemSetList
            wait 0.5
            tap closeBtn
            scene Map.Mission
            wait 0.5
            tap closeButton
            scene Home
            wait 0.5
            tap btnNormal
            wait 1.5
            tap 0/button
            scene Map
            wait 2
            tap map_cell
            wait 2)");
    WinABattleOf("stage_cell", "Map");
    WinABattleOf("stage_cell", "Map");
    TapUntil("Home", {"btnBack"});
    ReadAll();

    // One of his cards grows.
    Visit("toggleBringUp", "BringUp");
    Play("tap objDeckIconFrameList1/chara_icon\nwait 1");
    Visit("btnBringUp", "BringUp.Target");
    Play(R"(tap btnLvUp
            scene BringUp.Target.PowerUp
            wait 0.5
            tap btnPowerUp
            scene BringUp.Target)");
    Look("wait 6");
    Play("tap closeButton\nscene BringUp\nwait 0.5\ntap toggleMap");
    ReadAll();
    EndDay();

    // The second day brings its own things.
    Ledger before = Booked();
    EXPECT_EQ(count(BeginNextDay(), "Map.HomeBannerDialog"), 0) << "told twice in a run";
    EXPECT_EQ(Booked()["item 201001"], before["item 201001"] + 500);  // bells
    Visit("toggleGuild", "Guild.PreGuild");
    Play(R"(tap btnSearch
            scene Guild.GuildSearch
            wait 1
            tap toggle2
            tap toggle1
            tap btnSeach
            scene Guild.GuildList
            wait 1)");
    Play(kJoinGuild);
    EXPECT_GT(Context::data().user->guild_id, 0);
    Visit("toggleShop", "Shop");
    before = Booked();
    Play(R"(tap shop_cell_large
            scene Shop.ShopConfirm
            wait 1
            tap buttonBuy
            wait 1)");
    TellAge();
    Play(R"(scene Shop
            wait 1
            tap shop_cell_large
            scene Shop.ShopConfirm
            wait 1
            tap buttonBuy
            scene Shop.StoreSheet
            tap btnPay
            scene Common.Dialog)");
    ReturnTo("Shop");
    EXPECT_EQ(Owned(kTicket), before["item 204002"] + 1);
    EXPECT_EQ(Differences(Shown(), Booked()), "");
    Play("wait 1\ntap toggleMap");
    ReadAll();
    Play(R"(tap btnEventList
            scene Home.EventPortalList
            wait 1
            tap event_portal_cell(Clone)
            scene Home.EventPortal)");
    Look("wait 1");
    WinABattleOf("btn_quest_select", "Home");
    ReadAll();
    EndDay();

    // On the third, he looks for company on the story's road, finds none, and goes by himself.
    before = Booked();
    BeginNextDay();
    EXPECT_EQ(Booked()["item 301002"], before["item 301002"] + 2);  // rice balls
    EXPECT_TRUE(Context::data().GetCardDataByBaseId(2010143)) << "the third day's present";
    Play(R"(tap btnNormal
            wait 1.5
            tap 0/button
            scene Map
            wait 2
            tap stage_cell
            scene Map.Quest.Entry
            wait 1
            tap entryMulti/btnEntry
            scene Map.Profile
            wait 0.5
            tap btnUpdate
            scene Map.Quest.Multi
            wait 1
            tap btnCreate
            scene Map.Quest.Multi.Room.Setting
            wait 1
            tap btnCreate
            scene Tutorial.Dialog)");
    TapUntil("Map.Quest.Multi.Room", {"closeBtn"});
    Look("wait 1");
    Play(R"(tap closeButton
            scene Common.Dialog
            wait 0.5
            tap btn_m_blue
            scene Map.Quest.Multi.Room.Setting
            wait 0.5
            tap closeButton
            scene Map.Quest.Multi
            wait 0.5
            tap closeButton
            scene Map.Quest.Entry
            wait 0.5
            tap closeButton
            scene Map
            wait 0.5)");
    WinABattleOf("stage_cell", "Map");
    TapUntil("Home", {"btnBack"});
    ReadAll();
    EndDay();
}
