#include "server/rules/Decks.h"

#include <algorithm>
#include <stdexcept>

#include "api/card/DeckCalls.h"
#include "server/rules/Cards.h"
#include "server/rules/Tutorials.h"
#include "server/rules/Users.h"

// The player's cards, and the decks that he makes of them.

using namespace Ivra::Http::Card;

namespace {

constexpr int32_t kTutorialDeckUpdate = 8;

Json SelectCard(PlayerCall& call) {
    const int64_t cardId = call.form.Number("card_id");
    SelectCardResponse answer;
    for (const CardInfo& card : call.player.cards) {
        if (cardId == 0 || card.card_id == cardId) answer.cards.push_back(std::make_shared<CardInfo>(card));
    }
    answer.user = Users::Describe(call, call.player);
    return ToAnswer(answer);
}
ANSWER("SelectCard.do", SelectCard)

Json SelectDeck(PlayerCall& call) {
    const int64_t deckNo = call.form.Number("deck_no");
    SelectDeckResponse answer;
    for (const DeckPlaces& deck : call.player.decks) {
        if (deckNo == 0 || deck.deck_no == deckNo) answer.decks.push_back(Decks::Describe(call.player, deck));
    }
    return ToAnswer(answer);
}
ANSWER("SelectDeck.do", SelectDeck)

Json UpdateDeck(PlayerCall& call) {
    Player& player = call.player;
    DeckPlaces& deck = Decks::Find(player, call.form.Number("deck_no"));
    const std::vector<int64_t> cards = call.form.Numbers("card_ids"), forms = call.form.Numbers("selected_base_ids");
    if (cards.empty() || cards.size() > Decks::kPlaces || forms.size() > cards.size())
        throw std::invalid_argument("deck");
    for (const int64_t id : cards) {
        if (id != 0 && (!Cards::Find(player, id) || std::ranges::count(cards, id) > 1))
            throw std::invalid_argument("card");
    }
    deck.equip_item_id = static_cast<int32_t>(call.form.Number("equip_item_id"));
    deck.card_ids = cards;
    deck.selected_base_ids.assign(forms.begin(), forms.end());
    deck.selected_base_ids.resize(cards.size());
    Tutorials::Pass(player, kTutorialDeckUpdate);

    UpdateDeckResponse answer;
    answer.deck_no = deck.deck_no;
    answer.deck = Decks::Describe(player, deck);
    answer.user = Users::Describe(call, player);
    return ToAnswer(answer);
}
ANSWER("UpdateDeck.do", UpdateDeck)

}  // namespace
