#include "server/rules/Decks.h"

#include <algorithm>

#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Cards.h"

DeckPlaces& Decks::Find(Player& player, int64_t deckNo) {
    const auto deck = std::ranges::find(player.decks, deckNo, &DeckPlaces::deck_no);
    if (deck == player.decks.end()) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, "その編成は ありません。"};
    return *deck;
}

std::shared_ptr<Ivra::Http::Card::Deck> Decks::Describe(const Player& player, const DeckPlaces& places) {
    auto deck = std::make_shared<Ivra::Http::Card::Deck>();
    deck->deck_id = int64_t{player.user_id} * 100 + places.deck_no;
    deck->deck_no = places.deck_no;
    deck->user_id = player.user_id;
    deck->equip_item_id = places.equip_item_id;
    for (size_t i = 0; i < places.card_ids.size(); ++i) {
        auto& place = deck->cards.emplace_back();
        const auto card = std::ranges::find(player.cards, places.card_ids[i], &Ivra::Http::Card::CardInfo::card_id);
        if (card == player.cards.end()) continue;
        place = std::make_shared<Ivra::Http::Card::CardInfo>(*card);
        if (places.selected_base_ids[i] > 0) place->current_base_id = places.selected_base_ids[i];
    }
    return deck;
}

int32_t Decks::BonusOf(const World& world, Player& player, const DeckPlaces& deck,
                       Ivra::Scenes::Common::AbilityType kind) {
    using Ivra::Http::Battle::AbilityBase;
    int32_t sum = 0;
    for (const int64_t id : deck.card_ids) {
        const auto* card = Cards::Find(player, id);
        const auto* row = card ? world.Card(card->base_id) : nullptr;
        if (!row || row->abilities.empty()) continue;
        const auto* ability = world.Find<AbilityBase>("abilities", &AbilityBase::uniq_id, row->abilities.front());
        if (!ability) continue;
        for (const auto& effect : ability->ability_detail) {
            if (effect.type == static_cast<int32_t>(kind)) sum += effect.rewardUpRate + effect.experienceUpRate;
        }
    }
    return sum;
}

bool Decks::HasCharacter(const World& world, Player& player, const DeckPlaces& deck, int32_t baseId) {
    const auto* const card = world.Card(baseId) ? Cards::FindCharacter(world, player, baseId) : nullptr;
    return card && std::ranges::find(deck.card_ids, card->card_id) != deck.card_ids.end();
}

void Decks::Complete(Player& player) {
    for (int32_t number = 1; number <= kCount; ++number) {
        if (std::ranges::find(player.decks, number, &DeckPlaces::deck_no) != player.decks.end()) continue;
        player.decks.push_back({number, 0, std::vector<int64_t>(kPlaces), std::vector<int32_t>(kPlaces)});
    }
    std::ranges::sort(player.decks, {}, &DeckPlaces::deck_no);
}
