#include <algorithm>
#include <functional>

#include "api/card/DeckCalls.h"
#include "api/master/Card.h"
#include "api/user/User.h"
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
        if (!other) continue;
        auto& deck = answer.other_cleared_decks.emplace_back(std::make_shared<Deck>(*other->deck));
        deck->user_id = 0;  // whose it is stays here
        deck->deck_id = 0;
    }
    return ToAnswer(answer);
}
ANSWER("SelectClearedDeck.do", SelectClearedDeck)

// With the cards, their forms and the equipment that he still has.
Json SetClearedDeck(PlayerCall& call) {
    const ClearedDeck* won =
        call.Mine<ClearedDecks>().Find(call.form.Number("quest_id"), call.form.Number("quest_mode"));
    DeckPlaces taken;
    for (const auto& card : won ? won->deck->cards : std::vector<std::shared_ptr<CardInfo>>()) {
        const CardInfo* own = card ? Cards::Find(call.player, card->card_id) : nullptr;
        if (!own) continue;
        const int32_t form = card->current_base_id;
        taken.card_ids.push_back(own->card_id);
        taken.selected_base_ids.push_back(Cards::HasForm(call.world, *own, form) ? form : own->base_id);
    }
    if (taken.card_ids.empty()) throw Refusal{ResCode::CLEAR_DECK_NOT_EXIST, "その編成は のこっていません。"};
    taken.card_ids.resize(Decks::kPlaces);
    taken.selected_base_ids.resize(Decks::kPlaces);
    const auto& equipment = call.player.equip_items;
    if (std::ranges::find(equipment, won->deck->equip_item_id, &Ivra::Http::User::EquipItem::base_id) !=
        equipment.end())
        taken.equip_item_id = won->deck->equip_item_id;
    DeckPlaces& deck = Decks::Find(call.player, call.form.Number("deck_no"));
    taken.deck_no = deck.deck_no;
    deck = taken;
    SetClearedDeckResponse answer;
    answer.deck_no = deck.deck_no;
    answer.deck = Decks::Describe(call.player, deck);
    return ToAnswer(answer);
}
ANSWER("SetClearedDeck.do", SetClearedDeck)

// The characters that most winners went with, their leader first. The client finds the player's own for each of them;
// as long as few have won, it chooses by itself.
Json RecommendDeck(PlayerCall& call) {
    constexpr int32_t kFewestWinners = 3;
    struct Choice {
        int32_t character{}, card{}, leads{}, goes{};
    };
    std::vector<Choice> choices;
    int32_t winners = 0;
    for (const int64_t user : call.records.Numbers<ClearedDecks>()) {
        const ClearedDeck* const won = call.records.Get<ClearedDecks>(user).Find(call.form.Number("quest_id"), 1);
        if (!won) continue;
        ++winners;
        for (const auto& card : won->deck->cards) {
            const CardBase* const row = card ? call.world.Card(card->base_id) : nullptr;
            if (!row) continue;
            auto choice = std::ranges::find(choices, row->evolve_base_id, &Choice::character);
            if (choice == choices.end()) choice = choices.insert(choice, {row->evolve_base_id});
            choice->card = std::max(choice->card, row->base_id);
            choice->leads += card == won->deck->cards.front();
            ++choice->goes;
        }
    }
    if (winners < kFewestWinners || choices.size() < Decks::kPlaces)
        throw Refusal{ResCode::RECOMMEND_DECK_AGGREGATING, "まだ 勝った人が すくないようです。"};
    std::ranges::stable_sort(choices, std::greater(), &Choice::goes);
    const auto leader = std::ranges::max_element(choices, {}, &Choice::leads);
    std::rotate(choices.begin(), leader, std::next(leader));
    RecommendDeckResponse answer;
    for (size_t place = 0; place < Decks::kPlaces; ++place) answer.card_base_ids.push_back(choices[place].card);
    return ToAnswer(answer);
}
ANSWER("RecommendDeck.do", RecommendDeck)

}  // namespace
