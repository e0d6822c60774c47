#include "battle/party/PlayerDeck.h"

#include <algorithm>
#include <list>
#include <map>

#include "api/master/Quest.h"
#include "battle/hand/CardManager.h"
#include "tests/battle/party/Party.h"

namespace Ivra::Scenes::Battle {
namespace {

using Util::Random;

class PlayerDeckTest : public PartyTest {
protected:
    // One placement, as the input phase does it.
    void Place(int32_t slot) {
        deck().UseCard(slot);
        deck().NextCard();
        deck().ShuffleCard(false);
    }
    // How often each card lies in the deck, by its base id.
    std::map<int32_t, int32_t> Count() {
        std::map<int32_t, int32_t> count;
        for (const auto* pile : {&deck().HandCards, &deck().WaitCards, &deck().UsedCards, &deck().GraveyardCards}) {
            for (const int32_t id : IdsOf(*pile)) ++count[id];
        }
        return count;
    }
};

// All devices of a shared battle deal from the same numbers: another order here would be a lost sync there.
TEST_F(PlayerDeckTest, DealsTheSameCardsForTheSameSeed) {
    Begin();
    deck().InitializeDeck();
    EXPECT_EQ(Random::random_cnt(), PlayerDeck::DefaultShuffleCount);
    EXPECT_EQ(deck().HandCards.size(), 4u);
    EXPECT_EQ(deck().HandCards[0], deck().leader);
    Ids all = IdsOf(deck().HandCards);
    std::ranges::copy(IdsOf(deck().WaitCards), std::back_inserter(all));
    EXPECT_EQ(all, (Ids{1, 7, 10, 9, 2, 8, 3, 12, 11, 4, 6, 5}));
}

TEST_F(PlayerDeckTest, NoCardIsLostOrDoubledOnItsWayRound) {
    Begin();
    deck().InitializeDeck();
    const auto complete = Count();
    EXPECT_EQ(complete.size(), 12u);
    for (int32_t turn = 0; turn < 50; ++turn) {
        Place(turn * 7 % 4);
        ASSERT_EQ(Count(), complete) << turn;
        ASSERT_EQ(IdsOf(deck().HandCards).size(), 4u);
        // Eight placements empty the pile, and what was used comes back at once.
        ASSERT_EQ(deck().WaitCards.size(), 8u - (turn + 1) % 8) << turn;
    }
}

TEST_F(PlayerDeckTest, ACardOnTheRowIsNotDrawnAgain) {
    Begin();
    deck().InitializeDeck();
    const CharaPtr next = deck().WaitCards[0], afterIt = deck().WaitCards[1];
    PutOnRow(3, next);
    deck().UseCard(2);
    deck().NextCard();
    EXPECT_EQ(deck().HandCards[2], afterIt);
    EXPECT_EQ(deck().WaitCards[0], next);
}

TEST_F(PlayerDeckTest, BattlesThatTeachBeginWithTheirOwnHand) {
    const Ids taught = {2020004, 2010024, 2010007, 2010008};
    BattleServices::current.isMainTutorialAt = [](int32_t step) { return step == 6; };
    game().IsTutorial = true;
    firstDeck = {1, 2, 3, 4, taught[3], 6, 7, taught[0], taught[1], 10, 11, 12};
    Begin();
    deck().InitializeDeck();
    EXPECT_EQ(Random::random_cnt(), PlayerDeck::DefaultShuffleCount);
    // The deck lacks one of them; its first card stands in, and doesn't come a second time.
    EXPECT_EQ(IdsOf(deck().HandCards), (Ids{taught[0], taught[1], 1, taught[3]}));
    EXPECT_EQ(IdsOf(deck().WaitCards), (Ids{2, 3, 4, 6, 7, 10, 11, 12}));

    deck().LastPosIndex = 1;
    deck().SelectCardFromAll(7);
    deck().ExchangeCard(0, 12);
    deck().ExchangeCard(3, 12);  // from the hand
    EXPECT_EQ(IdsOf(deck().HandCards), (Ids{taught[3], 7, 1, 12}));
    EXPECT_EQ(IdsOf(deck().WaitCards), (Ids{2, 3, 4, 6, 10, 11, taught[0]}));
}

TEST_F(PlayerDeckTest, ATokenIsGoneOnceItWasPlaced) {
    row(900).card_type = 5;
    Begin();
    deck().InitializeDeck();
    const auto token = std::make_shared<Common::CharaData>(MakeCard(row(900)));
    deck().SetupTokenCard(token, -1);
    EXPECT_EQ(deck().WaitCards.size(), 9u);
    for (int32_t i = 0; deck().GetCardByIndex(0) != token && i < 20; ++i) Place(0);
    ASSERT_EQ(deck().GetCardByIndex(0), token);
    Place(0);
    EXPECT_EQ(Count().size(), 12u);
    EXPECT_EQ(Count()[900], 0);
}

TEST_F(PlayerDeckTest, AssistCardsAreTheOthersLeaders) {
    struct Case {
        int32_t players, draws;
        Ids leaders;  // in the deck of the second player
    };
    for (const Case& c : {Case{2, 0, {1}}, Case{3, 100, {1, 201}}, Case{4, 150, {1, 201, 301}}}) {
        Begin(c.players);
        Random::InitState(7, false);
        deck(1).SetupAssistCards();
        EXPECT_EQ(Random::random_cnt(), c.draws);
        EXPECT_EQ(IdsOf(deck(1).AssistCards), c.leaders);
        ASSERT_TRUE(deck(1).AssistCard());
        EXPECT_NE(deck(1).AssistCard(), party().GetPlayer(0)->Deck().leader);
        EXPECT_EQ(deck(1).GetHandCards(CardManager::AssistHandIndex), nullptr);  // the hand has four places here
        EXPECT_EQ(deck(1).GetCardByIndex(CardManager::AssistHandIndex), deck(1).AssistCard());
    }
}

TEST_F(PlayerDeckTest, QuestsJudgeTheDeck) {
    for (int32_t id = 1; id <= 12; ++id) {
        row(id).element = id <= 4 ? 2 : 1;
        row(id).species = 3;
        row(id).rarity = 3 + id % 2;
    }
    row(7).evolve_base_id = 70;
    Begin();
    using enum MissionType;
    struct Case {
        MissionType type;
        int32_t param, element;
        bool isClear;
    };
    for (const Case& c : {
             Case{N_RARITY_CHARA_CLEAR, 3, 0, true},
             Case{N_RARITY_CHARA_CLEAR, 4, 0, false},
             Case{LESS_N_RARITY_CHARA_CLEAR, 3, 0, false},
             Case{OUTSIDE_ELEMENT_CLEAR, 3, 2, true},
             Case{OUTSIDE_ELEMENT_CLEAR, 2, 3, false},
             Case{ONLY_ELEMENT_CLEAR, 1, 0, false},
             Case{SPECIFIC_CHARA_CLEAR, 70, 0, true},
             Case{SPECIFIC_CHARA_CLEAR, 13, 0, false},
             Case{OUTSIDE_RACE_CLEAR, 3, 5, true},
             Case{OUTSIDE_RACE_CLEAR, 5, 3, false},
             Case{ONLY_RACE_CLEAR, 3, 0, true},
             Case{N_ELEMENT_CLEAR, 4, 2, true},
             Case{N_ELEMENT_CLEAR, 5, 2, false},
             Case{LESS_N_ELEMENT_CLEAR, 4, 2, true},
             Case{LESS_N_ELEMENT_CLEAR, 3, 2, false},
             Case{LESS_N_RACE_CLEAR, 11, 3, false},
             Case{NO_CONTINUE_CLEAR, 0, 0, false},
         }) {
        SetMissions({{.mission_type = static_cast<int32_t>(c.type), .param = c.param, .element = c.element}});
        deck().DeckMissionClearCheck();
        EXPECT_EQ(battle->missionClear[0], c.isClear) << static_cast<int32_t>(c.type) << " " << c.param;
        battle->missionClear[0] = 1;
        deck().DeckMissionClearCheck();
        EXPECT_EQ(battle->missionClear[0], 1);
    }
}

TEST_F(PlayerDeckTest, AnInterruptedBattleDealsTheSameHandAndTheSameDraws) {
    Begin();
    deck().InitializeDeck();
    for (const int32_t slot : {0, 2, 1}) Place(slot);
    const int32_t struck = deck().HandCards[3]->param->baseId();
    Common::CharaData& before = *deck().HandCards[3];
    before.buffList.AddBuff(Common::BuffCategory::Atk, 10, 3);
    before.SetBadState(BadStateType::Debilitation, 2, 40);
    before.useSkillCountDictionary[8] = 5;
    Util::ResumeData& saved = store.resumeData().data;
    saved = {.gutsRate = 30, .gutsCount = 2};
    for (const CharaPtr& card : deck().AllCards()) PlayerDeck::SetCharaResumeData(saved.cards.emplace_back(), *card);
    const Ids hand = IdsOf(deck().HandCards);
    saved.waitCards = IdsOf(deck().WaitCards);
    saved.waitCards.resize(4);

    Begin();
    Random::InitState(99, false);
    deck().InitializeDeck();
    Run(deck().RestartSetupCanvas());
    EXPECT_EQ(IdsOf(deck().HandCards), hand);
    Ids next = IdsOf(deck().WaitCards);
    next.resize(4);
    EXPECT_EQ(next, saved.waitCards);
    EXPECT_EQ(Count().size(), 12u);
    EXPECT_EQ(party().GutsInfo.count, 2);

    Common::CharaData& after = *deck().GetCardFromId(struck);
    // The same record also comes from the host, to a card that has a state of its own.
    for (int32_t i = 0; i < 2; ++i) {
        EXPECT_EQ(after.buffList.buffCount(), 1);
        EXPECT_EQ(after.BadStatus.GetBadStatusValue(BadStateType::Debilitation), 40);
        EXPECT_EQ(after.BadStatus.DispStateDic.at(BadStateType::Debilitation), 2);
        EXPECT_EQ(after.useSkillCountDictionary.at(8), 5);
        PlayerDeck::ResumeCardData(after, *std::ranges::find(saved.cards, struck, &Util::CharaResumeData::id));
    }
    saved = {};
}

// Debilitation is an amount of hit points: what the drawn card has healed is what no card holds back any more.
TEST_F(PlayerDeckTest, ADrawGivesBackWhatNoCardHolds) {
    for (const auto& [taken, left] : {std::pair{300, 15}, std::pair{10, 10}}) {
        Begin();
        deck().InitializeDeck();
        deck().HandCards[1]->SetBadState(BadStateType::Debilitation, 3, 10);
        deck().UsedCards.push_back(deck().WaitCards[0]);
        deck().UsedCards[0]->SetBadState(BadStateType::Debilitation, 3, 5);
        party().UpdateHp(700, 1200, taken, false);
        Run(deck().HealDebilitation());
        EXPECT_EQ(party().Hp().DebilitationVal, left);
        EXPECT_EQ(party().Hp().Hp(), 700);
    }
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
