#pragma once

#include <cstdint>
#include <memory>

#include "data/cards/AbilityType.h"
#include "server/Call.h"

// The decks that a player has put together.
namespace Decks {

constexpr int32_t kCount = 10;  // what each player has; most are empty in the beginning
constexpr size_t kPlaces = 12;

// The deck of that number; refuses the call when there is none.
DeckPlaces& Find(Player& player, int64_t deckNo);
// With copies of its cards, in the forms that they take in this deck.
std::shared_ptr<Ivra::Http::Card::Deck> Describe(const Player& player, const DeckPlaces& deck);
// What the abilities that its cards have from the beginning add to what a battle brings, in percent: more rewards, or
// more experience.
int32_t BonusOf(const World& world, Player& player, const DeckPlaces& deck, Ivra::Scenes::Common::AbilityType kind);
// Whether this character is among its cards, in whichever form.
bool HasCharacter(const World& world, Player& player, const DeckPlaces& deck, int32_t baseId);
// Adds the empty decks that the player lacks.
void Complete(Player& player);

// All cards and decks, for answers that bring them after the login.
template <class Answer>
void TellAll(const Player& player, Answer& answer) {
    for (const auto& card : player.cards) answer.cards.push_back(std::make_shared<Ivra::Http::Card::CardInfo>(card));
    for (const DeckPlaces& deck : player.decks) answer.decks.push_back(Describe(player, deck));
}

}  // namespace Decks
