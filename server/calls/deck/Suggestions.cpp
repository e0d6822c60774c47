#include "api/card/DeckCalls.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Cards.h"
#include "server/rules/ClearedDecks.h"
#include "server/rules/Decks.h"

// Parties that have won a quest, for players to take over.

using namespace Ivra::Http::Card;

namespace {

Json SelectClearedDeck(PlayerCall& call) {
    constexpr size_t kMostOthers = 10;
    const int64_t quest = call.form.Number("quest_id");
    SelectClearedDeckResponse answer;
    for (const int32_t mode : {1, 2}) {
        const ClearedDeck* own = call.Mine<ClearedDecks>().Find(quest, mode);
        answer.my_cleared_deck.push_back(own ? own->deck : nullptr);
    }
    for (const int64_t user : call.records.Numbers<ClearedDecks>()) {
        if (user == call.player.user_id || answer.other_cleared_decks.size() == kMostOthers) continue;
        const ClearedDeck* other = call.records.Get<ClearedDecks>(user).Find(quest, 1);
        if (other) answer.other_cleared_decks.push_back(other->deck);
    }
    return ToAnswer(answer);
}
ANSWER("SelectClearedDeck.do", SelectClearedDeck)

// With the cards that he still has.
Json SetClearedDeck(PlayerCall& call) {
    const ClearedDeck* won =
        call.Mine<ClearedDecks>().Find(call.form.Number("quest_id"), call.form.Number("quest_mode"));
    if (!won) throw Refusal{ResCode::CLEAR_DECK_NOT_EXIST, "その編成は のこっていません。"};
    DeckPlaces& deck = Decks::Find(call.player, call.form.Number("deck_no"));
    deck.card_ids.clear();
    deck.selected_base_ids.clear();
    for (const auto& card : won->deck->cards) {
        const CardInfo* own = card ? Cards::Find(call.player, card->card_id) : nullptr;
        if (!own) continue;
        deck.card_ids.push_back(own->card_id);
        deck.selected_base_ids.push_back(own->base_id);
    }
    deck.card_ids.resize(Decks::kPlaces);
    deck.selected_base_ids.resize(Decks::kPlaces);
    SetClearedDeckResponse answer;
    answer.deck_no = deck.deck_no;
    answer.deck = Decks::Describe(call.player, deck);
    return ToAnswer(answer);
}
ANSWER("SetClearedDeck.do", SetClearedDeck)

// The client knows the player's cards as well and chooses among them.
Json RecommendDeck(PlayerCall&) { return ToAnswer(RecommendDeckResponse()); }
ANSWER("RecommendDeck.do", RecommendDeck)

}  // namespace
