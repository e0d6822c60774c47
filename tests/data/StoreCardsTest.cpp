/*
 * Checks how the store joins the player's cards, decks and items to the master tables. A test
 * loads rows, hands over answers in JSON and reads the result back through the getters. The order
 * counts: a card without a master row is refused, and a deck drops cards that the player doesn't
 * own, so tables come first, then cards, then decks.
 */
#include "api/card/Card.h"
#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CharaData.h"
#include "data/cards/ItemData.h"
#include "data/store/model/DeckData.h"
#include "engine/base/Settings.h"
#include "tests/data/StoreFixture.h"

using Ivra::Http::Card::CardInfo;
using Ivra::Http::Card::Deck;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class StoreCardsTest : public StoreTest {
protected:
    // Two families, each with an evolved form.
    StoreCardsTest() {
        // The limits differ for the test of full luck: 99 points fill the first family's 99 but
        // don't count against a limit of 50.
        Load("cards", R"([{"base_id": 20001, "evolve_base_id": 20001, "max_luk": 99},
                          {"base_id": 30001, "evolve_base_id": 20001, "max_luk": 99},
                          {"base_id": 20002, "evolve_base_id": 20002, "max_luk": 50},
                          {"base_id": 30002, "evolve_base_id": 20002, "max_luk": 50}])");
    }
    void Own(std::string_view cards) {
        // Starts from no cards each time, as the evolution test calls this twice and expects two
        // cards.
        store.InitUserCardData();
        store.UpdateUserCardDataList(Answers<CardInfo>(cards));
    }
    std::vector<int32_t> FormsOf(int32_t family) {
        std::vector<int32_t> forms;
        for (const auto& [baseId, row] : store.GetCardBaseAllEvolve(family)) forms.push_back(baseId);
        return forms;
    }
};

TEST_F(StoreCardsTest, AFamilyListsItsFormsInTheOrderOfTheRows) {
    constexpr std::string_view rows = R"([
        {"base_id": 40007, "evolve_base_id": 20007}, {"base_id": 30007, "evolve_base_id": 20007},
        {"base_id": 20007, "evolve_base_id": 20007}, {"base_id": 50007, "evolve_base_id": 20007},
        {"base_id": 9, "evolve_base_id": 0}, {"base_id": 10, "evolve_base_id": 0}])";
    // The first form always counts; further ones only when they are the family's own or its evolved form.
    for (int load = 0; load < 2; ++load) {
        // The second load must not add to the first. Of family 20007, 40007 stays as the first
        // row, 30007 and 20007 by their numbers, and 50007 falls out; of family 0 only 9 is left.
        // The result still counts all six rows.
        EXPECT_EQ(Load("cards", rows), 6);
        EXPECT_THAT(FormsOf(20007), ElementsAre(40007, 30007, 20007));
        EXPECT_THAT(FormsOf(0), ElementsAre(9));
        EXPECT_THAT(FormsOf(20001), IsEmpty());
    }
}

TEST_F(StoreCardsTest, TwoCardsOfOneFamilyStayApart) {
    Own(R"([{"card_id": 1, "base_id": 20001, "lv": 1}, {"card_id": 2, "base_id": 20001, "lv": 2},
            {"card_id": 3, "base_id": 30001, "lv": 3}])");
    // Cards 1 and 2 share base 20001, so an update has to find its card by card_id and not by
    // base.
    EXPECT_EQ(store.UpdateUserCardData(Answer<CardInfo>(R"({"card_id": 2, "base_id": 20001, "lv": 20})"), true), 0);
    EXPECT_EQ(store.UpdateUserCardData(Answer<CardInfo>(R"({"card_id": 3, "base_id": 30001, "lv": 30})"), true), 0);
    std::vector<int32_t> levels;
    for (const auto& card : store.GetUserCardData()) levels.push_back(card->individual->lv);
    EXPECT_THAT(levels, ElementsAre(1, 20, 30));
    EXPECT_EQ(store.GetCardDataByEvolveId(20001)->individual->card_id, 1);
    EXPECT_EQ(store.GetUserCardByBaseId(30001)->card_id, 3);
}

TEST_F(StoreCardsTest, AnEvolvedCardTakesItsOldPlaceEverywhere) {
    // The evolution may give the card a new id.
    for (const int64_t newId : {1, 5}) {
        Own(R"([{"card_id": 1, "base_id": 20001}, {"card_id": 2, "base_id": 20002}])");
        store.UpdateDeckData(Answers<Deck>(R"([{"deck_no": 1, "cards": [{"card_id": 2}, null, {"card_id": 1}]}])"));
        // With id 5 only the family leads to the old card: form 30001 belongs to 20001, the base
        // of card 1. The store replaces that card instead of adding one, so two remain, and place
        // 2 of the deck shows the new form.
        auto evolved = Answer<CardInfo>(R"({"base_id": 30001})");
        evolved->card_id = newId;
        EXPECT_EQ(store.UpdateUserCardData(evolved, true), 1);
        EXPECT_EQ(store.GetUserCardData().size(), 2u);
        EXPECT_FALSE(store.GetUserCardByBaseId(20001));
        const auto deck = store.GetUserDeck(1);
        EXPECT_EQ(deck->cards[0]->baseId(), 20002);
        EXPECT_EQ(deck->cards[2]->baseId(), 30001);
    }
}

TEST_F(StoreCardsTest, CountsCardsAtFullLuck) {
    Own(R"([{"card_id": 1, "base_id": 20001, "luk": 98}, {"card_id": 2, "base_id": 20002, "luk": 99}])");
    EXPECT_EQ(store.GetFullLuckCardNum(), 0) << "the second card's limit is lower";
    store.UpdateUserCardData(Answer<CardInfo>(R"({"card_id": 1, "base_id": 20001, "luk": 99})"), false);
    EXPECT_EQ(store.GetFullLuckCardNum(), 1);
    store.UpdateUserCardData(Answer<CardInfo>(R"({"card_id": 1, "base_id": 20001, "luk": 5})"), false);
    EXPECT_EQ(store.GetFullLuckCardNum(), 0);
    EXPECT_EQ(store.UpdateUserCardData(Answer<CardInfo>(R"({"card_id": 9, "base_id": 77})"), true), 0);
    EXPECT_FALSE(store.GetCardDataByCardId(9)) << "the master doesn't know the card";
}

TEST_F(StoreCardsTest, ADeckHoldsCopies) {
    EXPECT_FALSE(store.selectedUserDeck());
    Own(R"([{"card_id": 1, "base_id": 20001, "limit_bonus": [{"level": 1}]}])");
    store.UpdateDeckData(Answers<Deck>(R"([{"deck_no": 3, "equip_item_id": 8, "cards": [
        {"card_id": 1, "current_base_id": 30001}, {"card_id": 7}]}, {"deck_no": 2}])"));
    const auto deck = store.GetUserDeck(3);
    EXPECT_EQ(deck->Length(), 1) << "card 7 isn't the player's any more";
    EXPECT_EQ(deck->equipId, 8);
    EXPECT_EQ(deck->leader()->param->individual->current_base_id, 30001);
    // The copy goes down to the nested records: level 5 here leaves the owned card at 1.
    deck->cards[0]->individual->limit_bonus[0]->level = 5;
    EXPECT_EQ(store.GetUserCardByBaseId(20001)->limit_bonus[0]->level, 1);
    EXPECT_EQ(store.GetUserCardByBaseId(20001)->current_base_id, 0);

    // While decks are loaded, an unknown number gives a deck of 12 places; after ClearDeckData
    // even number 3 gives null, so callers have to check.
    EXPECT_EQ(store.GetUserDeck(9)->cards.size(), 12u);
    EXPECT_EQ(store.allUserDecks().front()->deckNo, 2);
    store.ClearDeckData();
    EXPECT_FALSE(store.GetUserDeck(3));
}

TEST_F(StoreCardsTest, TheSelectedDeckOutlivesTheStore) {
    EXPECT_EQ(store.selectedDeckNo(), 1);
    store.UpdateDeckData(Answer<Deck>(R"({"deck_no": 3})"));
    EXPECT_FALSE(store.SelectUserDeck(4));
    EXPECT_TRUE(store.SelectUserDeck(3));
    // Restart drops what is only in memory, so Flush has to come before it. Selecting a deck
    // doesn't touch lastUsedDeckNo.
    Engine::Settings::Flush();
    Restart();
    EXPECT_EQ(store.selectedDeckNo(), 3);
    EXPECT_EQ(store.lastUsedDeckNo(), 1);
}

TEST_F(StoreCardsTest, ThePlayersLeader) {
    Load("cards", R"([{"base_id": 20001, "evolve_base_id": 20001}, {"base_id": 20002, "evolve_base_id": 20002},
                      {"base_id": 2010001, "evolve_base_id": 2010001}])");
    const auto leader = [&](int32_t id) {
        const auto card = store.GetLeaderCardData(id);
        return card ? card->baseId() : 0;
    };
    // An unknown id gives nothing while the player has no cards; later it falls back to one of his
    // own.
    EXPECT_EQ(leader(5), 0);
    Own(R"([{"card_id": 1, "base_id": 20001, "img_no": 20002}, {"card_id": 2, "base_id": 2010001}])");
    EXPECT_EQ(leader(5), 2010001) << "nobody knows card 5";
    EXPECT_EQ(leader(20001), 20002) << "the figure that the owner has chosen";
    EXPECT_EQ(leader(20002), 20002) << "a sample";
}

TEST_F(StoreCardsTest, GrowthTables) {
    Load("card_lvup_exps", R"([{"rarity": 3, "level": 97, "exp": 1}, {"rarity": 3, "level": 98, "exp": 2},
        {"rarity": 3, "level": 99, "exp": 3}, {"rarity": 3, "level": 100, "exp": 4}, {"rarity": 3, "level": 95}])");
    // Both ends count, so 97 to 98 gives two rows. Up to 120 gives 97, 98 and 99, as the list ends
    // at 99 although a row for 100 exists. A gap ends it too: from 95 only that row is left.
    EXPECT_EQ(store.GetLvUpDataToMax(3, 97, 120).size(), 3u);
    EXPECT_EQ(store.GetLvUpDataToMax(3, 97, 98).size(), 2u);
    EXPECT_EQ(store.GetLvUpDataToMax(3, 95, 99).size(), 1u) << "level 96 is missing";
    EXPECT_THAT(store.GetLvUpDataToMax(4, 1, 99), IsEmpty());

    Load("LimitBonus", R"([{"limit_bonus_id": 5, "level": 2, "point": 20}, {"limit_bonus_id": 6, "level": 1},
        {"limit_bonus_id": 5, "level": 1, "point": 10}, {"limit_bonus_id": 5, "level": 3, "point": 30}])");
    std::vector<int32_t> points;
    for (const auto& level : store.GetLimitBonusData(5)->Datas) points.push_back(level->point);
    // An entry with 0 points stands before the sorted levels, so index and level agree: index 2
    // holds 20 points.
    EXPECT_THAT(points, ElementsAre(0, 10, 20, 30));

    Load("items", R"([{"item_id": 8}])");
    Load("LimitBonusItemGroup", R"([{"limit_bonus_item_id": 9, "evolve_card_base_id": 20001},
        {"limit_bonus_item_id": 8, "evolve_card_base_id": 20001}, {"limit_bonus_item_id": 8, "evolve_card_base_id": 2}])");
    // Item 9 has no row in the items table and leaves a null in its place.
    EXPECT_THAT(store.GetLimitBonusItemDataByCardID(20001), ElementsAre(nullptr, store.GetItemData(8)));
    EXPECT_EQ(store.CountLimitBonusItemTarget(8), 2);
    EXPECT_EQ(store.CountLimitBonusItemTarget(7), -1);
}

TEST_F(StoreCardsTest, ItemsAreOnlyChangedNeverAdded) {
    EXPECT_EQ(store.GetWordling(), 0);
    // No user exists yet. His answer brings item 201002 with 3, the null answer leaves him in
    // place, and only then can the number be set to 7. Item 201003 isn't among his items, so its
    // update is dropped.
    store.UpdateUserItem(201002, 5);
    store.UpdateUser(Answer<Ivra::Http::User::UserInfo>(R"({"user_id": 4, "items": [{"item_id": 201002, "num": 3}]})"));
    EXPECT_EQ(store.UpdateUser(nullptr), 0);
    store.UpdateUserItem(201002, 7);
    store.UpdateUserItem(201003, 7);
    EXPECT_EQ(store.GetWordling(), 7);
    EXPECT_FALSE(store.GetUserItem(201003));
    EXPECT_FALSE(store.HasUserEquipData());
}

}  // namespace
