#include <fstream>
#include <map>
#include <set>

#include <nlohmann/json.hpp>

#include "api/guild/Guild.h"
#include "api/master/Quest.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/MultiRoomSetting.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/net/connect/Connect.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/retry/Scene.h"
#include "server/calls/battle/Amulets.h"
#include "server/rules/Cards.h"
#include "server/rules/Goods.h"
#include "tests/play/Road.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"

using Ivra::Util::Context;

// What follows a battle that brings everything at once: new words, stars, levels, ranks, a new card, more luck for
// another one, a bonus for that luck, and amulets. Then it is offered again.
class ResultTest : public Road {
protected:
    ResultTest() : Road(Tutorial::IsOver) {
        std::filesystem::create_directories(content_);
        for (const char* tables : {"master", "server"})
            std::filesystem::copy(std::filesystem::path(CONTENT_FOLDER) / tables, content_ / tables,
                                  std::filesystem::copy_options::recursive);
        Change("quests", [](Json& quests) {
            for (Json& quest : quests) {
                quest["exp"] = 5000;
                quest["card_exp"] = 20000;
                quest["clear_reward_list"].push_back({{"reward_type", 3}, {"quest_reward_pack_id", 1}});
                // It opens nothing, so that it can be offered again.
                quest["next_open_quest_ids"] = quest["next_move_stages"] = Json::array();
            }
        });
        Change("missions", [](Json& missions) {
            constexpr int kNoContinue = 20;
            for (Json& mission : missions) mission["mission_type"] = kNoContinue;
        });
        Change("rewards", [](Json& rewards) {
            constexpr int kNewCard = 2010013, kLeader = 2010004;
            for (const auto& [type, id, num] :
                 {std::tuple(1, kNewCard, 1), {1, kLeader, 98}, {6, 601, 1}, {6, 621, 1}, {6, 601, 1}}) {
                rewards.push_back({{"pack_id", 2}, {"item_type", type}, {"item_id", id}, {"num", num}});
            }
        });
        ServeContent(content_);
    }

    // Battles bring no amulets and no rank, which would come before an evolution.
    void LetOnlyCardsGrow() {
        Change("rewards", [](Json& rewards) {
            constexpr int kAmulet = 6;
            std::erase_if(rewards.get_ref<Json::array_t&>(),
                          [](const Json& row) { return row["item_type"] == kAmulet; });
        });
        Change("quests", [](Json& quests) {
            for (Json& quest : quests) quest["exp"] = 0;
        });
        ServeContent(content_);
    }

    // As a new player, but for the quests that he needs to take part in the word collection.
    void WinABattle() {
        if (Context::Account().empty()) {
            ArriveAtHome();
        } else {
            RestartClient();
            ResetAccount();
            TapUntil("Home", {"btnStart", "btnTermsOfServiceAgree", "btnClose", "btnNextScene", "btn_m_blue"});
            Play("tap btnVoiceAttension\nscene LoginBonus");
            TapUntil("Home", {"closeBtn", "btnClose"});
        }
        ChangePlayer([](Call&, Player& player) { WinFirstQuests(player); });
        EnterFirstBattle();
        ASSERT_TRUE(PlayToTheEnd(600));
        Play("scene Result.NewWord");
        EXPECT_EQ(Differences(Shown(), Booked()), "");
    }

    // All that the server has given the player, by its name.
    std::map<std::string, int64_t> Possessions() const {
        return WithRecords([](Records& records) {
            const int64_t id = records.Numbers<Player>().back();
            const Player& player = records.Get<Player>(id);
            std::map<std::string, int64_t> owned{{"exp", player.exp},
                                                 {"open choices", records.Get<AmuletChoice>(id).amulets.size()}};
            for (const auto& item : player.items) {
                // New words earn crystals, and each battle has others.
                if (item.item_id != Goods::kCurrency) owned["item " + std::to_string(item.item_id)] = item.num;
            }
            for (const auto& card : player.cards) owned["luck of " + std::to_string(card.base_id)] = card.luk;
            for (const int32_t amulet : player.cards.front().amulet) owned["amulet"] = amulet;
            return owned;
        });
    }

private:
    using Json = nlohmann::json;

    template <class Edit>
    void Change(const std::string& table, const Edit& edit) {
        const auto file = content_ / "master" / (table + ".json");
        Json rows = Json::parse(std::ifstream(file));
        edit(rows);
        std::ofstream(file) << rows;
    }

    const std::filesystem::path content_ = Folder() / "content";
};

// However the player goes through it, he gets the same, and comes back to the world.
TEST_F(ResultTest, EveryWayThroughBringsTheSame) {
    const std::initializer_list<const char*> onward = {"btnNext", "closeBtn", "btnClose", "closeButton", "btnTap"};
    WinABattle();
    Play(R"(tap _detailButton
            wait 0.5
            picture word_meaning.png
            back
            gone _meaning
            scene Result.NewWord)");
    for (const char* scene : {"Result.Collect", "Result.Mission", "Result.Exp", "Result.Exp.LvUp", "Common.CardGet",
                              "Result.Reward", "Result.Amulet"}) {
        TapUntil(scene, onward);
        Play(("wait 3\npicture " + std::string(scene) + ".png").c_str());
    }
    Play(R"(back
            wait 0.5
            tap toggle
            tap btnDecide
            scene Result.Amulet.Confirm
            tap btnDecide
            scene Result.Amulet.EquipAnim
            wait 1
            tap nextBtn
            scene Result.Amulet.Exchange
            wait 0.5
            picture exchanged.png
            tap btnClose
            scene Result.Retry
            wait 1
            picture retry.png
            tap btnClose
            scene Map)");
    const auto owned = Possessions();
    EXPECT_EQ(owned.at("amulet"), 601);
    EXPECT_EQ(owned.at("open choices"), 0);
    EXPECT_EQ(owned.count("luck of 2010013"), 1);

    WinABattle();
    Play("tap skipButton\ntap skipButton");
    TapUntil("Result.Amulet", {"btnNext", "closeBtn", "btnClose", "closeButton", "btnTap", "skipButton"});
    Play("tap toggle\ntap btnDecide\nscene Result.Amulet.Confirm\ntap btnDecide");
    TapUntil("Map", {"nextBtn", "btnClose"});
    EXPECT_EQ(Possessions(), owned);

    WinABattle();
    const auto hammer = [](const std::string& scene) {
        for (int i = 0; i < 1000 && SceneName() != scene; ++i) {
            Engine::Input::ReleaseBack();
            Wait(0.1);
        }
        EXPECT_EQ(SceneName(), scene);
    };
    hammer("Result.Amulet");
    Play("tap toggle\ntap btnDecide\nscene Result.Amulet.Confirm\nwait 0.5\nback\nscene Result.Amulet\ntap btnDecide");
    Play("scene Result.Amulet.Confirm\ntap btnDecide");
    hammer("Map");
    EXPECT_EQ(Possessions(), owned);
}

// On a slow line, too: he needn't wait for the first screen to skip the others.
TEST_F(ResultTest, APlayerSkipsWhileTheBattleIsReported) {
    ArriveAtHome();
    EnterFirstBattle();
    Server().Fail("BattleResult.do", "silence");
    ASSERT_TRUE(PlayToTheEnd(600));
    Play("scene Result\nwait 1\ntap skipButton\npicture result_reported.png\nsee skipOnText");
    Server().Fail("BattleResult.do", "");
}

// A choice that breaks off is offered again until the server has made it.
TEST_F(ResultTest, AmuletsWaitForTheirChoice) {
    WinABattle();
    TapUntil("Result.Amulet", {"btnNext", "closeBtn", "btnClose", "closeButton", "btnTap"});
    Return();
    Play(R"(scene Result.Amulet
            wait 1
            picture amulets_again.png
            tap btnExchange
            scene Common.Dialog
            tap btn_m_brown
            scene Result.Amulet
            tap toggle)");
    Server().Fail("AmuletEquip.do", "10001");
    Play(R"(tap btnDecide
            scene Result.Amulet.Confirm
            tap btnDecide
            scene Common.DialogError
            wait 0.5
            picture refused.png)");
    Server().Fail("AmuletEquip.do", "");
    TapUntil("Result.Amulet.Confirm", {"btn_m_brown", "btn_m_blue"});
    Server().Fail("AmuletEquip.do", "cut");
    Play("tap btnDecide\nwait 3\npicture cut.png");
    Server().Fail("AmuletEquip.do", "");
    TapUntil("Home", {"btn_m_blue", "btn_m_brown", "btnRetry", "nextBtn", "btnClose"});
    const auto owned = Possessions();
    EXPECT_EQ(owned.at("amulet"), 601);
    EXPECT_EQ(owned.at("open choices"), 0);
}

// Cards that have come so far may evolve at once.
TEST_F(ResultTest, AnyOfSeveralCardsMayEvolve) {
    LetOnlyCardsGrow();
    ArriveAtHome();
    ChangePlayer([](Call& call, Player& player) {
        for (const int32_t watcher : {2010013, 2010014}) Cards::Add(call, player, watcher, true).luk = 15;
    });
    Return();
    Play("scene Home\nwait 1");
    EnterFirstBattle();
    ASSERT_TRUE(PlayToTheEnd(600));
    TapUntil("Result.BringUp.List", {"btnNext", "closeBtn", "btnClose", "closeButton", "btnTap"});
    Play(R"(wait 1
            picture result_evolve.png
            tap chara_icon
            scene Common.Charadetail
            wait 1.5
            back
            scene Result.BringUp.List
            wait 0.5
            tap btnNext
            scene BringUp.Evolve
            wait 1
            picture result_evolves.png)");
}

// After a battle with the guild, a new room like the last one is a tap away.
TEST_F(ResultTest, TheGuildsRoomIsOfferedAgain) {
    using namespace Ivra::Scenes;
    ArriveAtHome();
    Play("wait 1");
    auto& store = Context::data();
    store.selectedBattleData = std::make_shared<Common::BattleData>(store.GetQuestData(100000101));
    store.resultBattleData = std::make_shared<Common::ResultData>();
    store.resultBattleData->isMulti = true;
    store.resultBattleData->result = 1;
    IVKT::Common::Connect::Request(Ivra::Http::Guild::GuildJoinRequest::Create(1),
                                   [&store](const auto& answer, int32_t, const std::string&) {
                                       store.UpdateGuildId(answer->guild_data->guild_id);
                                   });
    ASSERT_TRUE(Until([&store] { return store.user->guild_id == 1; }, 20));
    store.getMultiRoomSetting().isGuild = true;
    int32_t answer = 1;
    ZLKIT::Scene::Manager::AddScene(
        "Result.Retry", std::make_shared<Result::Retry::Argument>([&answer](int32_t index) { answer = index; }));
    Play(R"(scene Result.Retry
            wait 1
            picture room_again.png
            tap btnEntry
            scene Map.Quest.Multi.Room
            wait 1
            picture new_room.png
            back
            scene Common.Dialog
            wait 0.5
            picture leave_room.png
            tap btn_m_blue
            scene Result.Retry
            tap btnClose
            scene Home)");
    EXPECT_LE(answer, 0);
}

// A new battle, for instance, ends whatever was shown, and nothing more of it comes.
TEST_F(ResultTest, WhoeverIsTakenElsewhereStaysThere) {
    const auto leave = [] {
        const std::string before = SceneName();
        std::set<std::string> seen;
        ZLKIT::Scene::Manager::ChangeScene("Home");
        for (int frame = 0; frame < 90; ++frame) {
            PlayScript::StepFrame();
            seen.insert(SceneName());
        }
        EXPECT_EQ(seen, std::set({before, std::string("Home")}));
    };
    WinABattle();
    leave();
    Return();
    Play("scene Result.Amulet\nwait 1\ntap toggle\ntap btnDecide\nscene Result.Amulet.Confirm\ntap btnDecide");
    Play("scene Result.Amulet.EquipAnim");
    leave();
    Return();
    Play("scene Home\nwait 1");
    Context::DefeatRetry = true;
    EnterFirstBattle();
    RetireTo("Result.Retry");
    leave();
    Context::DefeatRetry = false;
}

// After a battle that was taken up again, the words of the day are read before the next try is offered. By then the
// player may be somewhere else.
TEST_F(ResultTest, NothingIsOfferedToWhoeverHasLeft) {
    ArriveAtHome();
    Ivra::Util::WordDictionary::WordDictionaryServices::current.manager().SetIsSuspendResume(true);
    auto* const screen = Engine::SceneObject::Create("screen")->AddComponent<Engine::Component>();
    Ivra::Scenes::Result::Retry::Offer(*screen, [] { ADD_FAILURE() << "declined by nobody"; });
    Engine::SceneObject::Destroy(screen->gameObject);
    EXPECT_FALSE(Until([] { return SceneName() != "Home"; }, 20)) << SceneName();
}

// Who wants to is asked after a defeat, too. One tap is one battle, however quickly he taps.
TEST_F(ResultTest, ALostBattleIsOfferedAgain) {
    ArriveAtHome();
    Context::DefeatRetry = true;
    EnterFirstBattle();
    RetireTo("Result.Retry");
    Play("picture lost.png");
    const int32_t stamina = Context::data().user->ap_info->ap;
    Engine::EventSystem::Tap("btnEntry");
    Engine::EventSystem::Tap("btnEntry");
    Play("scene Battle\nwait 2\npicture again.png");
    EXPECT_EQ(Context::data().user->ap_info->ap, stamina - Context::data().selectedBattleData->questData->master->ap);
    ASSERT_TRUE(PlayToTheEnd(600));
    Play("scene Result.NewWord");
    Context::DefeatRetry = false;
}
