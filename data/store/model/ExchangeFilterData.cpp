/*
 * Decides whether an exchange offer passes the player's filter, by collecting flags over all its
 * rewards and judging them at the end.
 */
#include "data/store/model/ExchangeFilterData.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Map::Exchange::Filter {

bool ExchangeFilterData::IsFilterPass(const std::vector<std::shared_ptr<Http::Result::RewardItem>>& reward_items,
                                      const std::vector<int32_t>& userCardIds) const {
    bool hasItem = false, hasElement = false, hasRace = false, hasNewCard = false;
    for (const auto& reward : reward_items) {
        if (!reward) continue;
        if (reward->type != Server::Define::Game::PRIZE_TYPE_CHARACTER) {
            hasItem = true;
            continue;
        }
        const auto card = Util::Context::data().GetCardBase(reward->item_id);
        // A card without master data counts neither as a card nor as an item.
        if (!card) continue;
        hasElement |= IsCardElement(static_cast<CardElement>(card->element));
        hasRace |= IsCardRace(static_cast<CardRace>(card->species));
        const int32_t family = card->is_only_evolved ? card->base_id : card->evolve_base_id;
        hasNewCard |= std::ranges::find(userCardIds, family) == userCardIds.end();
    }
    // Item-only mode overrides the other filters.
    if (IsItemOnly) return hasItem;
    // A filter that is off counts as met. Different rewards may satisfy different filters: one
    // card can bring the element and another the race.
    return (hasElement || !IsCardElementFilter()) && (hasRace || !IsCardRaceFilter()) && (hasNewCard || !IsNotHaveCard);
}

}  // namespace Ivra::Scenes::Map::Exchange::Filter
