#include "server/rules/Decks.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "api/card/DeckCalls.h"
#include "api/master/Ability.h"
#include "framework/net/http/ResCode.h"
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

// What a deck may be made of. Clients know these rules, too.
void Check(PlayerCall& call, const std::vector<int64_t>& cards, const std::vector<int64_t>& forms, int64_t equipment) {
    if (cards.empty() || cards.size() > Decks::kPlaces || forms.size() != cards.size())
        throw std::invalid_argument("deck");
    std::set<int32_t> characters;
    for (size_t place = 0; place < cards.size(); ++place) {
        if (cards[place] == 0) continue;
        const CardInfo* card = Cards::Find(call.player, cards[place]);
        const CardBase* row = card ? call.world.Card(card->base_id) : nullptr;
        if (!row) throw Refusal{ResCode::DECK_EDIT_ERROR, "そのなかまは いません。"};
        if (!characters.insert(row->evolve_base_id).second)
            throw Refusal{ResCode::DECK_EDIT_ERROR, "おなじなかまは 1人だけです。"};
        if (forms[place] != 0 && !Cards::HasForm(call.world, *card, forms[place]))
            throw Refusal{ResCode::DECK_EDIT_ERROR, "そのすがたには まだ なれません。"};
    }
    if (!characters.empty() && cards.front() == 0)
        throw Refusal{ResCode::DECK_NO_SET_LEADER, "リーダーを えらんでください。"};
    const auto& owned = call.player.equip_items;
    if (equipment != 0 && std::ranges::find(owned, equipment, &Ivra::Http::User::EquipItem::base_id) == owned.end())
        throw Refusal{ResCode::DECK_EDIT_ERROR, "その装備は もっていません。"};
}

Json UpdateDeck(PlayerCall& call) {
    Player& player = call.player;
    DeckPlaces& deck = Decks::Find(player, call.form.Number("deck_no"));
    const std::vector<int64_t> cards = call.form.Numbers("card_ids"), forms = call.form.Numbers("selected_base_ids");
    const int64_t equipment = call.form.Number("equip_item_id");
    Check(call, cards, forms, equipment);
    deck.equip_item_id = static_cast<int32_t>(equipment);
    deck.card_ids = cards;
    deck.selected_base_ids.assign(forms.begin(), forms.end());
    Tutorials::Pass(player, kTutorialDeckUpdate);

    UpdateDeckResponse answer;
    answer.deck_no = deck.deck_no;
    answer.deck = Decks::Describe(player, deck);
    answer.user = Users::Describe(call, player);
    return ToAnswer(answer);
}
ANSWER("UpdateDeck.do", UpdateDeck)

}  // namespace
