// The battle's screen in all its states, for people to judge. It only makes pictures.

#include <cstdlib>

#include "battle/flow/GameManager.h"
#include "battle/hand/Word.h"
#include "battle/view/BattleUIManager.h"
#include "battle/view/DispWordController.h"
#include "data/context/Context.h"
#include "data/store/MasterTables.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/scene/Manager.h"
#include "tests/play/BattleStage.h"
#include "words/logic/WordManager.h"

using Ivra::Scenes::Battle::GameManager;
using Ivra::Util::LoadMasterTable;

class BattleLookTest : public BattleStage {
protected:
    void SetUp() override {
        if (!std::getenv("PLAY_PICTURES")) GTEST_SKIP() << "Only makes pictures";
        Ivra::Util::Context::EffectQuality = Ivra::EffectQuality::High;
        Ivra::Util::Context::StageQuality = Ivra::StageQuality::High;
    }

    static bool IsInput() { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); }
    static void Wait(double seconds) {
        Until([] { return false; }, seconds);
    }
    static void Leave() {
        ZLKIT::Scene::Manager::ChangeSceneNoReturn("Title");
        Until([] { return !GameManager::Instance(); });
    }
    // A picture every now and then.
    static void Film(const std::string& name, int pictures, double every) {
        for (int i = 0; i < pictures; ++i) {
            Wait(every);
            TakePicture(name + "_" + std::to_string(100 + i));
        }
    }
    static void PlaceCard(int32_t hand = 0) {
        GameManager* game = GameManager::Instance();
        int32_t slot = 0;
        while (!game->Words()[slot]->IsEmpty()) ++slot;
        game->battleUIManager->Word()->OnClickWord(slot);
        game->OnSetCard(hand);
    }
    static void PlaceCards() {
        for (int card = 0; card < 4; ++card) {
            if (!Until(IsInput, 10)) return;
            PlaceCard();
            Until([] { return !IsInput(); }, 3);
        }
    }
    // The enemies of the first quest do this, and nothing else.
    static void LetEnemiesUse(int32_t skill) {
        LoadMasterTable(Ivra::Util::Context::data(), "enemy_action_patterns",
                        R"([{"pattern_id": 1, "pattern_detail": [{"skill_id": )" + std::to_string(skill) +
                            R"(, "first_action_type": 2, "use_priority": 1, "weight": 100, "cool_count": 9},
                            {"first_action_type": -1, "use_priority": 9, "weight": 100}]}])");
    }
};

TEST_F(BattleLookTest, WhatLiesOnTheRow) {
    for (const int skill : {101, 102, 103, 104, 105, 106, 107, 111, 112, 113, 114, 121, 122, 123}) {
        LetEnemiesUse(skill);
        Enter(100000101);
        ASSERT_TRUE(Until([] { return GameManager::Instance() && !IsInput(); }));
        ASSERT_TRUE(Until(IsInput, 120));
        const std::string name = "row_" + std::to_string(skill);
        TakePicture(name + "_laid");
        PlaceCards();
        Film(name + "_words", 4, 0.7);
        Leave();
    }
}

TEST_F(BattleLookTest, AWholeBattle) {
    GiveDeck({2020001, 2020002, 2020003, 2020004, 2020005, 2020006, 2020007, 2020008, 2020009, 2020010, 2020011, 2020012});
    Enter(100000101);
    ASSERT_TRUE(Until([] { return GameManager::Instance() != nullptr; }));
    Film("battle_1start", 24, 0.4);
    ASSERT_TRUE(Until(IsInput, 120));
    Wait(0.5);
    TakePicture("battle_2input");
    PlaceCard();
    Film("battle_3card", 3, 0.15);
    PlaceCards();
    Film("battle_4words", 60, 0.4);
    ASSERT_TRUE(PlayToTheEnd(600, [n = 0]() mutable { TakePicture("battle_5boss_" + std::to_string(1000 + n++)); }));
    Film("battle_6end", 4, 0.4);
}

TEST_F(BattleLookTest, ALostBattle) {
    LoadMasterTable(Ivra::Util::Context::data(), "enemies", R"([
        {"base_id": 10011, "card_id": 3000001, "hp": 4000, "atk": 3000, "turn": 1, "action_condition": [{"pattern_id": 1}]},
        {"base_id": 10012, "card_id": 3000002, "hp": 4000, "atk": 3000, "turn": 1, "action_condition": [{"pattern_id": 1}]}])");
    Enter(100000101);
    ASSERT_TRUE(Until(IsInput, 120));
    PlaceCards();
    Film("lost", 50, 0.4);
}

TEST_F(BattleLookTest, Menus) {
    Enter(100000101);
    ASSERT_TRUE(Until(IsInput, 120));
    Engine::EventSystem::Tap("MenuButton");
    Wait(1);
    TakePicture("menu");
}
