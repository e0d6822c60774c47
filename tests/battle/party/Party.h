#pragma once

#include <gtest/gtest.h>

#include <list>
#include <memory>
#include <utility>
#include <vector>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/user/User.h"
#include "battle/damage/Player.h"
#include "battle/enemy/EnemyManager.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerManager.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/Random.h"
#include "engine/frame/Runtime.h"
#include "multiplay/session/MultiplayManager.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

// A battle without a screen: the party, its decks and a letter row. Cards are known by their base ids; the first
// player's are 1 to 12, the second player's 101 to 112 and so on. What isn't said about a card is 0, but each has 100
// hit points.
class PartyTest : public testing::Test {
protected:
    using Row = Http::Card::CardBase;
    using CharaPtr = PlayerDeck::CharaPtr;
    using Ids = std::vector<int32_t>;

    PartyTest() {
        BattleServices::current = {};
        store.user = std::make_shared<Http::User::UserInfo>();
        store.user->user_id = 1;
        battle = std::make_shared<Common::BattleData>(std::make_shared<Common::QuestData>(nullptr, quest));
        store.selectedBattleData = battle;
        scene->AddComponent<GameManager>();
        game().BattleData = battle;
        game().isSoloDeck = true;
        game().playerManager = scene->AddComponent<PlayerManager>();
        // What isn't active neither asks for the dictionaries nor for pictures.
        board->SetActive(false);
        game().wordManager = board->AddComponent<WordManager>();
        game().cardManager = board->AddComponent<CardManager>();
        game().enemyManager = board->AddComponent<EnemyManager>();
        game().view = board->AddComponent<View>();
        game().view->foreView = board->AddComponent<BattleForeView>();
        game().view->foreView->ComboView = board->AddComponent<BattleComboView>();
        Util::Random::InitState(7, false);
    }
    ~PartyTest() override {
        MultiplayManager::Instance().Players().clear();
        store.selectedBattleData = nullptr;
        Engine::SceneObject::Destroy(scene);
        Engine::SceneObject::Destroy(board);
        Engine::Runtime::Instance().Step(1 / 30.f);
        BattleServices::current = {};
    }

    GameManager& game() { return *GameManager::Instance(); }
    PlayerManager& party() { return *game().playerManager; }
    PlayerDeck& deck(int32_t player = 0) { return party().GetPlayer(player)->Deck(); }
    Row& row(int32_t id) {
        for (Row& known : rows) {
            if (known.base_id == id) return known;
        }
        return rows.emplace_back(Row{.base_id = id, .max_lv = 1, .base_word = u'あ'});
    }

    static std::shared_ptr<Common::CardData> MakeCard(const Row& row) {
        auto copy = std::make_shared<Http::Card::CardInfo>();
        copy->base_id = copy->current_base_id = row.base_id;
        copy->card_id = 1000 + row.base_id;
        copy->hp = 100;
        return std::make_shared<Common::CardData>(copy, std::make_shared<Row>(row));
    }
    // The members sit in the room in this order; the first is the player of this device.
    void Begin(int32_t players = 1) {
        for (int32_t seat = 1; seat <= players; ++seat) {
            std::vector<std::shared_ptr<Common::CardData>> cards;
            for (const int32_t id : firstDeck) cards.push_back(MakeCard(row(100 * (seat - 1) + id)));
            auto member = std::make_shared<UserProperty>();
            member->index = member->id = seat;
            member->isMaster = seat == 1;
            member->deck = std::make_shared<Common::DeckData>(1, cards, 0);
            MultiplayManager::Instance().Players()[seat] = member;
        }
        party().Initialize();
    }
    // A card lies on a slot, placed in this turn.
    void PutOnRow(int32_t slot, const CharaPtr& card, int32_t player = 0) {
        const AttackerPtr attacker = party().GetAttacker(party().orderIndex++);
        attacker->SetCharaData(card);
        attacker->controllerIndex = player;
        attacker->wordIndex = slot;
        Word* word = Engine::Template::ForComponent("Ivra.Scenes.Battle.Word")->Instantiate<Word>(scene->transform);
        word->index = slot;
        word->status = LetterSlot::Status::Entry;
        word->SetAttacker(attacker);
        game().wordManager->SetWord(slot, word);
    }
    void SetMissions(std::vector<Http::Quest::MissionBase> missions) {
        for (auto& mission : missions)
            mission.mission_id = &mission - missions.data() + 1, mission.quest_id = quest->quest_id;
        store.UpdateMissionBase(std::move(missions));
        battle = std::make_shared<Common::BattleData>(std::make_shared<Common::QuestData>(nullptr, quest));
        game().BattleData = store.selectedBattleData = battle;
    }
    static Ids IdsOf(const Common::CharaDatas& cards) {
        Ids ids;
        for (const auto& card : cards) ids.push_back(card ? card->param->baseId() : 0);
        return ids;
    }
    static void Run(Engine::Routine routine) {
        while (routine.Step()) Engine::Runtime::Instance().Step(1 / 30.f);
    }

    Util::IDataRepository& store = Util::Context::data();
    std::shared_ptr<Http::Quest::QuestBase> quest =
        std::make_shared<Http::Quest::QuestBase>(Http::Quest::QuestBase{.quest_id = 1});
    std::shared_ptr<Common::BattleData> battle;
    Ids firstDeck = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
    std::list<Row> rows;
    Engine::SceneObject* scene = Engine::SceneObject::Create("battle");
    Engine::SceneObject* board = Engine::SceneObject::Create("board");
};

}  // namespace Ivra::Scenes::Battle
