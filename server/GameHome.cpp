#include "api/home/HomeCalls.h"
#include "server/Answers.h"

// The home screen.

using namespace Ivra;

Game::Json Game::Home(const Form& form, Player& player) {
    Http::Home::HomeResponse answer;
    answer.usr = UserOf(player);
    if (form.IsTrue("is_login")) {
        for (const auto& card : player.cards) answer.cards.push_back(std::make_shared<Http::Card::CardInfo>(card));
        for (const DeckPlaces& deck : player.decks) answer.decks.push_back(DeckOf(player, deck.deck_no));
    }
    return ToAnswer(answer);
}
