#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/exchange/ExchangeCalls.h"
#include "api/master/Item.h"
#include "server/Call.h"
#include "server/rules/Goods.h"

// The exchange shops: what stands on their shelves, and what of it a player can still have. Some take items, others the
// luck of cards.
namespace Barter {

// As clients are told of it, and what only the server knows.
struct BarterShop : Ivra::Http::Exchange::ExchangeShop {
    int32_t event_portal_id{};                                       // it is listed there, too
    std::vector<Ivra::Http::Exchange::ExchangeLuckRate> luck_rates;  // whose luck it takes
    DERIVED_RECORD(BarterShop, Ivra::Http::Exchange::ExchangeShop, event_portal_id, luck_rates)

    bool TakesLuck() const;
};

struct BarterOffer {
    int32_t offer_id{};
    int32_t shop_id{};
    std::string name, icon, ribbon;  // only several things at once need the first two
    std::vector<Ivra::Http::User::Item> price;
    int32_t luck_price{};  // in luck points, where the shop takes these
    std::vector<Ivra::Http::Item::Reward> goods;
    int32_t limit{};  // how often each player may have it; 0: as often as he likes
    int32_t days{};   // after so many, he may again; 0: never
    RECORD(BarterOffer, offer_id, shop_id, name, icon, ribbon, price, luck_price, goods, limit, days)

    int64_t Reset() const;  // when its limit begins anew; 0: never
};

const std::vector<BarterShop>& Shops(const World& world);
// Refuses the call when there is no such shop, or it takes something else.
const BarterShop& ShopOf(PlayerCall& call, bool takesLuck);
std::vector<const BarterOffer*> OffersOf(const World& world, const BarterShop& shop);
// Those with something left to this player that brings the character, in any form.
std::vector<const BarterShop*> ShopsWith(PlayerCall& call, const Ivra::Http::Card::CardBase& character);
// As the player finds it now.
std::shared_ptr<Ivra::Http::Exchange::ExchangeShop> Describe(PlayerCall& call, const BarterShop& shop);
// All items that the shop takes, with what the player has of them.
std::vector<std::shared_ptr<Ivra::Http::User::Item>> PurseFor(PlayerCall& call, const BarterShop& shop);
// What the player wants, and how often. Refuses the call when he can't have it so often.
const BarterOffer& ChosenOffer(PlayerCall& call, const BarterShop& shop, int32_t& count);

// The goods of one exchange, packs opened.
std::vector<Goods::Prize> GoodsOf(const World& world, const BarterOffer& offer);
// How many exchanges are left to the player; -1: no limit.
int32_t LeftOf(PlayerCall& call, const BarterOffer& offer);
void Note(PlayerCall& call, const BarterOffer& offer, int32_t count);

}  // namespace Barter
