#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <random>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/result/Result.h"
#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "data/cards/BattleData.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "server/rules/Adventures.h"
#include "server/rules/Cards.h"
#include "server/rules/Decks.h"
#include "server/rules/Goods.h"
#include "server/rules/Users.h"
#include "tests/play/Road.h"
#include "tests/play/StrayFinger.h"
#include "words/logic/WordManager.h"

using Engine::EventSystem;
using Ivra::Scenes::Battle::GameManager;
using Ivra::Util::Context;

// Battles in which anything may happen: any quest, any party, any move; the client is killed and taken up again,
// answers get lost, defeats are paid for. At their end client and server agree on all that the player has, and he has
// got what he was shown, once.
class AnyBattleTest : public Road {
protected:
    AnyBattleTest() : Road(Tutorial::IsOver) {}

    void Seed(int seed) { dice_.seed(static_cast<unsigned>(seed)); }

    // He has been everywhere, and has a party of each kind.
    void BecomeVeteran() {
        ChangePlayer([this](Call& call, Player& player) {
            player.lessons.clear();
            player.exp = Users::RankExp(Adventures::kRank);
            player.ap_over = 1'000'000;
            player.items.push_back({Goods::kCurrency, 50'000});
            for (const auto& row : call.world.Table<Ivra::Http::Card::CardBase>("cards")) {
                const bool isNew = row.card_type == 1 && !Cards::FindCharacter(call.world, player, row.base_id);
                if (isNew) Cards::Add(call, player, row.base_id, OneIn(2)).luk = 1 + Draw(99);
            }
            Decks::Complete(player);
            auto cards = player.cards;
            for (DeckPlaces& deck : player.decks) {
                std::ranges::shuffle(cards, dice_);
                deck.card_ids.clear();
                deck.selected_base_ids.clear();
                for (size_t place = 0; place < Decks::kPlaces; ++place) {
                    deck.card_ids.push_back(cards[place].card_id);
                    deck.selected_base_ids.push_back(cards[place].base_id);
                }
            }
            for (const auto& quest : call.world.Table<Ivra::Http::Quest::QuestBase>("quests")) {
                if (call.world.Waves(quest.quest_id).empty() || !quest.play_condition.solo) continue;
                quests_.push_back(quest.quest_id);
                player.cleared_quests.push_back(quest.quest_id);
            }
        });
        Return();
        Play("scene Home\nwait 1");
    }

    // From home into any battle. Some quests are closed today.
    void EnterAny() {
        for (int tries = 0; tries < 100 && SceneName() != "Battle"; ++tries) {
            quest_ = quests_[static_cast<size_t>(Draw(std::ssize(quests_)))];
            Context::data().SelectUserDeck(1 + Draw(Decks::kCount));
            Tell("enters " + std::to_string(quest_));
            OpenSortie(quest_);
            Play("scene Map.Quest.Entry\nwait 0.3");
            before_ = Booked();
            for (int taps = 0; taps < 8 && SceneName() != "Battle"; ++taps) {
                TapAny({"entrySingle/btnEntry", "btnExecute", "btn_m_blue", "btn_m_brown"});
                Until([] { return SceneName() == "Battle"; }, 1);
            }
            if (SceneName() == "Battle") return;
            for (int taps = 0; taps < 8 && SceneName() != "Home"; ++taps) {
                Engine::Input::ReleaseBack();
                Wait(0.5);
            }
        }
    }

    // Until he is home again.
    void FightAnyhow() {
        isResultChecked_ = false;
        for (int deeds = 0; SceneName() != "Home" && SceneName() != "Map"; ++deeds) {
            if (deeds > kEndless) {
                TakePicture("endless");
                faults_ += "the battle doesn't end: " + SceneName() + "\n";
                return;
            }
            if (OneIn(300)) {
                Kill();
            } else if (OneIn(200)) {
                LoseAnswers();
            } else {
                Act();
            }
            if (SceneName() != "Battle") StrayFinger::Leave();
            CheckResult();
            if (!faults_.empty()) return;
        }
        StopLosing();
        Wait(1);
        Compare("at home");
    }

    std::string Describe() const { return "quest " + std::to_string(quest_) + ", " + SceneName() + "\n" + faults_; }

    std::string faults_;

private:
    static constexpr int kEndless = 20'000;  // deeds, of which some take the client's clock with them

    int32_t Draw(int64_t count) { return static_cast<int32_t>(dice_() % static_cast<uint64_t>(count)); }
    bool OneIn(int32_t count) { return Draw(count) == 0; }
    static void Tell(const std::string& what) {
        if (std::getenv("TELL")) std::cout << what << std::endl;
    }
    static bool TapAny(std::initializer_list<const char*> buttons) {
        return std::ranges::any_of(buttons, [](const char* button) { return EventSystem::Tap(button).empty(); });
    }

    void Kill() {
        Tell("killed in " + SceneName());
        StopLosing();
        Return();
    }
    void LoseAnswers() {
        constexpr const char* kCalls[] = {"BattleResult.do", "BattleContinue.do", "BattleRetire.do", "Home.do",
                                          "Map.do"};
        constexpr const char* kWays[] = {"http500", "empty", "gzip", "html", "cut", "10001"};
        StopLosing();
        lost_ = kCalls[Draw(std::size(kCalls))];
        const std::string way = kWays[Draw(std::size(kWays))];
        Tell("loses " + lost_ + " by " + way);
        Server().Fail(lost_, way);
    }
    void StopLosing() {
        if (!lost_.empty()) Server().Fail(std::exchange(lost_, ""), "");
    }

    void Act() {
        const std::string scene = SceneName();
        if (scene == "Battle") {
            if (OneIn(20)) StrayFinger::Come(Draw(1000));
            if (IsOwnMove() && !OneIn(10)) {
                PlaceAnyCard();
            } else if (OneIn(10)) {
                TapAny({"btnClose"});  // how a quiz went
            }
            return Wait(0.3);
        }
        if (scene == "Common.DialogError") StopLosing();
        const bool goesOn = !OneIn(4);
        if (scene == "Battle.Retire") {
            TapAny({goesOn ? "btnCancel" : "btnRetire"});
        } else if (scene == "Battle.Continue") {
            TapAny({goesOn ? "btnContinue" : "btnRetire"});
        } else if (!TapAny({goesOn ? "btn_m_blue" : "btn_m_brown"}) &&
                   !TapAny({"btn_m_brown", "btn_m_red", "btnExecute", "btnDecide", "btnNext", "closeBtn", "btnClose",
                            "closeButton", "btnTap", "nextBtn", "toggle"})) {
            if (OneIn(10)) Engine::Input::ReleaseBack();
        }
        Wait(0.5);
    }
    void PlaceAnyCard() {
        GameManager& game = *GameManager::Instance();
        const auto* const card = game.cardManager->GetCardView(Draw(Ivra::Scenes::Battle::CardManager::HandCardNum));
        const auto& slot = *game.Words()[static_cast<size_t>(Draw(game.wordManager->wordLength))];
        if (card && card->IsShown() && slot.IsEmpty()) Drag(*card->gameObject, *slot.gameObject);
    }

    void Compare(const std::string& where) {
        const std::string differences = Differences(Shown(), Booked());
        if (!differences.empty()) faults_ += where + "\n" + differences;
    }

    // As soon as the server has answered the report of a victory.
    void CheckResult() {
        if (isResultChecked_ || !SceneName().starts_with("Result.")) return;
        const auto& battle = Context::data().selectedBattleData;
        const auto& result = Context::data().resultBattleData;
        if (!battle || !result || !battle->UserLvUp) return;
        isResultChecked_ = true;
        Compare("result");
        Ledger booked = Booked();
        EXPECT_EQ(booked["exp"] - before_["exp"], battle->UsrAddExp);
        Ledger told;
        const auto add = [&told](const auto& items) {
            for (const auto& item : items) {
                if (item->type == Ivra::Server::Define::Game::PRIZE_TYPE_ITEM) NoteItem(told, item->item_id, item->num);
            }
        };
        add(battle->items);
        add(battle->missionItems);
        for (const auto& enemy : battle->enemyItems) add(enemy->items);
        for (const auto& reward : result->userLevelRewards) NoteItem(told, reward->item_id, reward->num);
        Ledger got;
        for (const auto& [name, number] : booked) {
            if (name.starts_with("item ")) got[name] = number - before_[name];
        }
        // He may have paid for going on.
        got.erase("item " + std::to_string(Goods::kCurrency));
        told.erase("item " + std::to_string(Goods::kCurrency));
        const std::string differences = Differences(got, told);
        if (!differences.empty()) faults_ += "got\n" + differences;
    }

    std::mt19937 dice_;
    std::vector<int32_t> quests_;
    int32_t quest_ = 0;
    Ledger before_;
    bool isResultChecked_ = false;
    std::string lost_;  // the call whose answers don't arrive
};

// BATTLES and SEED play others than the usual ones, and TELL lists what happens.
TEST_F(AnyBattleTest, ClientAndServerAgree) {
    const int first = Wish("SEED", 1);
    Seed(first);
    ArriveAtHome();
    Play("wait 1");
    BecomeVeteran();
    Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
        if (level >= Engine::Log::Level::Error) faults_ += std::string(text) + "\n";
    });
    for (int i = 0; i < Wish("BATTLES", 20) && faults_.empty(); ++i) {
        Seed(first + i);
        EnterAny();
        FightAnyhow();
        if (!faults_.empty()) ADD_FAILURE() << "seed " << first + i << ", " << Describe();
    }
    Engine::Log::SetListener({});
}
