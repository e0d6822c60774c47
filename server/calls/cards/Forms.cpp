#include <algorithm>
#include <stdexcept>

#include "api/base/Game.h"
#include "api/card/DeckCalls.h"
#include "api/card/EvolveNavi.h"
#include "api/card/GrowthCalls.h"
#include "server/calls/exchange/Barter.h"
#include "server/calls/lottery/Lotteries.h"
#include "server/rules/Cards.h"
#include "server/rules/Quests.h"
#include "server/rules/Trials.h"

// The forms that a card takes and shows, and where a player finds the cards that he lacks.

using namespace Ivra::Http::Card;
using Prize = Ivra::Server::Define::Game;

namespace {

// Of a character that the game still has.
CardInfo& OwnCard(PlayerCall& call) {
    CardInfo* const card = Cards::Find(call.player, call.form.Number("card_id"));
    if (!card || !call.world.Card(card->base_id)) throw std::invalid_argument("card");
    return *card;
}

// A card shows itself, or the form that it has evolved from.
Json UserCardSetDisp(PlayerCall& call) {
    CardInfo& card = OwnCard(call);
    const CardBase* const own = call.world.Card(card.base_id);
    const CardBase* const shown = call.world.Card(call.form.Number("disp_id"));
    const bool isReached = shown && (shown->base_id == card.base_id || shown->base_id == own->evolve_base_id);
    if (!isReached || shown->is_skin_lock || own->is_skin_lock) throw std::invalid_argument("disp_id");
    card.img_no = shown->base_id;
    UserCardSetDispResponse answer;
    answer.is_success = 1;
    return ToAnswer(answer);
}
ANSWER("UserCardSetDisp.do", UserCardSetDisp)

Json SwitchUnisonCard(PlayerCall& call) {
    CardInfo& card = OwnCard(call);
    const int64_t form = call.form.Number("selected_base_id");
    if (!Cards::HasForm(call.world, card, form)) throw std::invalid_argument("selected_base_id");
    card.current_base_id = static_cast<int32_t>(form);
    SwitchUnisonCardResponse answer;
    answer.card = std::make_shared<CardInfo>(card);
    answer.cards = {answer.card};
    return ToAnswer(answer);
}
ANSWER("SwitchUnisonCard.do", SwitchUnisonCard)

// Whether an open lottery can bring some form of this character.
bool IsDrawn(PlayerCall& call, const CardBase& card) {
    return std::ranges::any_of(Lotteries::All(call.world), [&](const auto& lottery) {
        if (!Lotteries::IsOpen(call, lottery)) return false;
        return std::ranges::any_of(Lotteries::LineUp(call.world, lottery), [&](const auto& prize) {
            const CardBase* const won =
                prize->type == Prize::PRIZE_TYPE_CHARACTER ? call.world.Card(prize->item_id) : nullptr;
            return won && won->evolve_base_id == card.evolve_base_id;
        });
    });
}

// The trial that brings the character, if one does: an open one, else one from the library. Of others the player learns
// when they come.
void FindTrial(PlayerCall& call, const CardBase& card, GetCardObtainRouteResponse& answer) {
    const auto library = Trials::Library(call.world);
    for (const auto& trial : Trials::All(call)) {
        if (std::ranges::none_of(trial->quest_list, [&](const auto& quest) {
                return Quests::CanBring(call.world, *call.world.Quest(quest->quest_id), card);
            }))
            continue;
        if (trial->is_open) {
            answer.trial = trial;
            answer.trial_start_ts = 0;
            return;
        }
        const auto isIt = [&trial](const auto* event) { return event->event_id == trial->event_id; };
        if (!answer.trial && std::ranges::any_of(library, isIt)) answer.trial = trial;
        if (answer.trial_start_ts == 0 || trial->trial_start_ts < answer.trial_start_ts)
            answer.trial_start_ts = trial->trial_start_ts;
    }
}

// Only ways that lead somewhere: the shop has no cards.
Json GetCardObtainRoute(PlayerCall& call) {
    const CardBase* const card = call.world.Card(call.form.Number("card_base_id"));
    if (!card) throw std::invalid_argument("card_base_id");
    GetCardObtainRouteResponse answer;
    FindTrial(call, *card, answer);
    answer.enabled_gacha = IsDrawn(call, *card);
    answer.enabled_exchange_shop = !Barter::ShopsWith(call, *card).empty();
    return ToAnswer(answer);
}
ANSWER("GetCardObtainRoute.do", GetCardObtainRoute)

}  // namespace
