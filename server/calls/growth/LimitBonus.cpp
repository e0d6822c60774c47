#include <algorithm>

#include "api/card/GrowthCalls.h"
#include "api/master/ItemDef.h"
#include "server/calls/growth/Growth.h"
#include "server/rules/Decks.h"
#include "server/rules/Evolutions.h"
#include "server/rules/Goods.h"

// Abilities that a card buys beyond its own ones.

using namespace Ivra;
using namespace Http::Card;
using Http::Battle::LimitBonus;
using Http::Battle::LimitBonusBase;
using Http::LimitBonusItemGroup::LimitBonusItemGroupBase;

namespace {

CardInfo& CardOfForm(PlayerCall& call) {
    const auto card = std::ranges::find(call.player.cards, call.form.Number("base_id"), &CardInfo::base_id);
    return Growth::OwnCard(call, card == call.player.cards.end() ? 0 : card->card_id);
}

// Of the levels after `from`, up to `to`.
int64_t PriceOf(const World& world, int32_t bonusId, int64_t from, int64_t to) {
    int64_t price = 0;
    for (const auto& row : world.Table<LimitBonusBase>("LimitBonus")) {
        if (row.limit_bonus_id == bonusId && row.level > from && row.level <= to) price += row.point;
    }
    return price;
}

// Some bonuses need an evolved card.
bool IsReleased(const World& world, const CardInfo& card, int32_t bonusId) {
    const bool isLocked = std::ranges::any_of(world.Table<LimitBonusBase>("LimitBonus"), [&](const auto& row) {
        return row.limit_bonus_id == bonusId && row.evolved_release_flag;
    });
    return !isLocked || Evolutions::IsEvolved(world, card.base_id);
}

bool Serves(const World& world, int64_t item, const CardInfo& card) {
    const int32_t family = world.Card(card.base_id)->evolve_base_id;
    return item == ItemDef::LIMIT_BONUS_ITEM ||
           std::ranges::any_of(world.Table<LimitBonusItemGroupBase>("LimitBonusItemGroup"), [&](const auto& row) {
               return row.limit_bonus_item_id == item && row.evolve_card_base_id == family;
           });
}

void SetLevel(const World& world, LimitBonus& bonus, int64_t level) {
    bonus.level = static_cast<int32_t>(level);
    bonus.is_get = level > 0;
    for (const auto& row : world.Table<LimitBonusBase>("LimitBonus")) {
        if (row.limit_bonus_id == bonus.limit_bonus_id && row.level == std::max(bonus.level, 1))
            bonus.ability_id = row.ability_id;
    }
}

bool HasBought(const CardInfo& card) {
    return std::ranges::any_of(card.limit_bonus, [](const auto& bonus) { return bonus->level > 0; });
}

// The card's points go first. Items pay exactly for what is missing then.
void Pay(PlayerCall& call, CardInfo& card, int64_t price) {
    const std::vector<int64_t> items = call.form.Numbers("consume_bonus_item_ids"),
                               counts = call.form.Numbers("consume_bonus_item_counts");
    const int64_t points = std::min<int64_t>(card.bonus_pt, price);
    int64_t missing = price - points;
    if (items.size() != counts.size()) Growth::Refuse();
    for (size_t i = 0; i < items.size(); ++i) {
        if (counts[i] < 0 || counts[i] > missing || !Serves(call.world, items[i], card)) Growth::Refuse();
        Goods::Pay(call.player, static_cast<int32_t>(items[i]), counts[i]);
        missing -= counts[i];
    }
    if (missing > 0) Growth::Refuse("ポイントが 足りません。");
    card.bonus_pt -= static_cast<int32_t>(points);
}

Json UpdateLimitBonus(PlayerCall& call) {
    CardInfo& card = CardOfForm(call);
    const int64_t id = call.form.Number("limit_bonus_id"), level = call.form.Number("level");
    const auto bonus = std::ranges::find(card.limit_bonus, id, [](const auto& other) { return other->limit_bonus_id; });
    if (bonus == card.limit_bonus.end() || level <= (*bonus)->level || level > (*bonus)->max_level ||
        !IsReleased(call.world, card, (*bonus)->limit_bonus_id))
        Growth::Refuse();
    Pay(call, card, PriceOf(call.world, (*bonus)->limit_bonus_id, (*bonus)->level, level));
    SetLevel(call.world, **bonus, level);
    return Growth::Tell<UpdateLimitBonusResponse>(call, card);
}
ANSWER("UpdateLimitBonus.do", UpdateLimitBonus)

// All that was spent comes back as points of the card.
Json ResetLimitBonus(PlayerCall& call) {
    CardInfo& card = CardOfForm(call);
    if (!HasBought(card)) Growth::Refuse();
    Goods::Pay(call.player, ItemDef::LIMIT_BONUS_RESET, 1);
    for (const auto& bonus : card.limit_bonus) {
        card.bonus_pt += static_cast<int32_t>(PriceOf(call.world, bonus->limit_bonus_id, 0, bonus->level));
        SetLevel(call.world, *bonus, 0);
    }
    return Growth::Tell<ResetLimitBonusResponse>(call, card);
}
ANSWER("ResetLimitBonus.do", ResetLimitBonus)

// Comes before the reset of a card that has bought its second form: the card goes back to its own one everywhere.
Json ResetUnisonCard(PlayerCall& call) {
    CardInfo& card = Growth::OwnCard(call, call.form.Number("card_id"));
    if (!HasBought(card) || Goods::CountOf(call.player, ItemDef::LIMIT_BONUS_RESET) < 1) Growth::Refuse();
    card.current_base_id = card.base_id;
    ResetUnisonCardResponse answer;
    for (DeckPlaces& deck : call.player.decks) {
        for (size_t i = 0; i < deck.card_ids.size(); ++i) {
            if (deck.card_ids[i] == card.card_id) deck.selected_base_ids[i] = card.base_id;
        }
        answer.decks.push_back(Decks::Describe(call.player, deck));
    }
    answer.card = std::make_shared<CardInfo>(card);
    answer.cards = {answer.card};
    return ToAnswer(answer);
}
ANSWER("ResetUnisonCard.do", ResetUnisonCard)

}  // namespace
