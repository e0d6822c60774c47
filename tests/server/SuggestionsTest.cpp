#include "framework/net/http/ResCode.h"
#include "server/rules/Cards.h"
#include "server/rules/ClearedDecks.h"
#include "server/rules/Decks.h"
#include "tests/server/CallTest.h"

// Parties that have won a quest. Whoever takes one over gets what he still has of it, and in one deck alone.
TEST_F(CallTest, APartyThatHasWonIsKept) {
    constexpr int32_t kQuest = 100000101, kFan = 4;
    Decks::Complete(player);
    std::vector<int32_t> characters;
    for (const auto& card : world.Table<Ivra::Http::Card::CardBase>("cards")) {
        if (card.card_type == 1 && card.base_id == card.evolve_base_id && characters.size() < Decks::kPlaces)
            characters.push_back(card.base_id);
    }
    for (const int32_t character : characters) Cards::Add(call, player, character);
    DeckPlaces& first = player.decks[0];
    for (size_t i = 0; i < Decks::kPlaces; ++i) first.card_ids[i] = player.cards[i].card_id;
    first.equip_item_id = kFan;
    player.equip_items.push_back({});
    player.equip_items.back().base_id = kFan;

    const std::string quest = "quest_id=" + std::to_string(kQuest);
    EXPECT_EQ(Ask("SetClearedDeck.do", quest + "&deck_no=2&quest_mode=1"), ResCode::CLEAR_DECK_NOT_EXIST);
    PlayerCall won{call, player};
    ClearedDecks::Note(won, kQuest, 1, false);
    const std::vector<int64_t> winners = first.card_ids;
    player.cards.erase(player.cards.begin() + 1);  // one has gone since
    EXPECT_EQ(Ask("SetClearedDeck.do", quest + "&deck_no=2&quest_mode=2"), ResCode::CLEAR_DECK_NOT_EXIST);
    EXPECT_EQ(Ask("SetClearedDeck.do", quest + "&deck_no=2&quest_mode=1"), 0);
    EXPECT_EQ(player.decks[0].card_ids, winners);
    EXPECT_EQ(player.decks[1].card_ids[0], winners[0]);
    EXPECT_EQ(player.decks[1].card_ids[1], winners[2]);
    EXPECT_EQ(player.decks[1].card_ids[11], 0);
    EXPECT_EQ(player.decks[1].equip_item_id, kFan);

    // Others see it, but not whose it is; and what most won with is named as soon as there are some.
    const auto own = *won.Mine<ClearedDecks>().Find(kQuest, 1);
    records.Get<ClearedDecks>(2).decks = {own};
    EXPECT_EQ(Ask("RecommendDeck.do", quest), ResCode::RECOMMEND_DECK_AGGREGATING);
    records.Get<ClearedDecks>(3).decks = {own};
    EXPECT_EQ(Ask("RecommendDeck.do", quest), 0);
    EXPECT_EQ(answer["card_base_ids"].get<std::vector<int32_t>>(), characters);
    const Json others = AnswerOf("SelectClearedDeck.do", quest)["other_cleared_decks"];
    ASSERT_EQ(others.size(), 2u);
    EXPECT_EQ(others[0].value("user_id", 0), 0);
}
