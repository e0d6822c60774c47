#include "server/calls/exchange/Barter.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/base/Rules.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Clock.h"

using namespace Ivra;
using Kind = Server::Define::Game;

namespace {

constexpr int32_t kAny = -1;  // exchanges without a limit

struct BarterTally {
    int32_t offer_id{};
    int32_t times{};
    int64_t period{};  // in which he made them
    RECORD(BarterTally, offer_id, times, period)
};

struct BarterBook {
    std::vector<BarterTally> tallies;
    RECORD(BarterBook, tallies)
};

// As it is in the offer's present period.
int32_t& TimesOf(BarterTally& tally, const Barter::BarterOffer& offer) {
    if (offer.days > 0 && Clock::IsNew(tally.period, Clock::Today() / offer.days)) tally.times = 0;
    return tally.times;
}

// Things that nobody needs twice.
bool IsKeepsake(const Goods::Prize& prize) {
    return prize.type == Kind::PRIZE_TYPE_STAMP || prize.type == Kind::PRIZE_TYPE_EQUIP_ITEM;
}

bool IsOwned(const Player& player, const Goods::Prize& prize) {
    if (prize.type == Kind::PRIZE_TYPE_STAMP) return std::ranges::find(player.stamps, prize.id) != player.stamps.end();
    return std::ranges::find(player.equip_items, prize.id, &Http::User::EquipItem::base_id) != player.equip_items.end();
}

}  // namespace

bool Barter::BarterShop::TakesLuck() const { return exchange_shop_type == Kind::EXCHANGE_SHOP_TYPE_LUCK; }

int64_t Barter::BarterOffer::Reset() const { return limit > 0 && days > 0 ? Clock::EndOfPeriod(days) : 0; }

const std::vector<Barter::BarterShop>& Barter::Shops(const World& world) {
    return world.Table<BarterShop>("exchange_shops");
}

const Barter::BarterShop& Barter::ShopOf(PlayerCall& call, bool takesLuck) {
    const auto& shops = Shops(call.world);
    const auto shop = std::ranges::find(shops, call.form.Number("exchange_shop_id"), &BarterShop::exchange_shop_id);
    if (shop == shops.end() || shop->TakesLuck() != takesLuck)
        throw Refusal{ResCode::EXCHANGE_PARAMETER_ERROR, "この交換所は、いまは しまっています。"};
    return *shop;
}

std::vector<const Barter::BarterOffer*> Barter::OffersOf(const World& world, const BarterShop& shop) {
    std::vector<const BarterOffer*> offers;
    for (const BarterOffer& offer : world.Table<BarterOffer>("exchange_offers")) {
        if (offer.shop_id == shop.exchange_shop_id) offers.push_back(&offer);
    }
    return offers;
}

std::vector<const Barter::BarterShop*> Barter::ShopsWith(PlayerCall& call, const Http::Card::CardBase& character) {
    const auto isIt = [&](const Goods::Prize& prize) {
        const auto* const card = prize.type == Kind::PRIZE_TYPE_CHARACTER ? call.world.Card(prize.id) : nullptr;
        return card && card->evolve_base_id == character.evolve_base_id;
    };
    const auto brings = [&](const BarterOffer* offer) {
        return std::ranges::any_of(GoodsOf(call.world, *offer), isIt) && LeftOf(call, *offer) != 0;
    };
    std::vector<const BarterShop*> shops;
    for (const BarterShop& shop : Shops(call.world)) {
        if (std::ranges::any_of(OffersOf(call.world, shop), brings)) shops.push_back(&shop);
    }
    return shops;
}

std::shared_ptr<Http::Exchange::ExchangeShop> Barter::Describe(PlayerCall& call, const BarterShop& shop) {
    auto shown = std::make_shared<Http::Exchange::ExchangeShop>(shop);
    shown->user_items = PurseFor(call, shop);
    return shown;
}

std::vector<std::shared_ptr<Http::User::Item>> Barter::PurseFor(PlayerCall& call, const BarterShop& shop) {
    std::vector<std::shared_ptr<Http::User::Item>> purse;
    for (const BarterOffer* offer : OffersOf(call.world, shop)) {
        for (const auto& [id, num] : offer->price) {
            const auto isSame = [id](const auto& item) { return item->item_id == id; };
            if (std::ranges::any_of(purse, isSame)) continue;
            const auto owned = static_cast<int32_t>(Goods::CountOf(call.player, id));
            purse.push_back(std::make_shared<Http::User::Item>(Http::User::Item{id, owned}));
        }
    }
    return purse;
}

const Barter::BarterOffer& Barter::ChosenOffer(PlayerCall& call, const BarterShop& shop, int32_t& count) {
    const auto offers = OffersOf(call.world, shop);
    const auto offer = std::ranges::find(offers, call.form.Number("exchange_catalog_id"), &BarterOffer::offer_id);
    if (offer == offers.end()) throw Refusal{ResCode::EXCHANGE_PARAMETER_ERROR, "これは もう ならんでいません。"};
    const int32_t left = LeftOf(call, **offer);
    const int64_t wanted = call.form.Number("exchange_num");
    if (wanted < 1 || wanted > (left == kAny ? Rules::kMostExchanges : std::min(left, Rules::kMostExchanges)))
        throw Refusal{ResCode::EXCHANGE_CANNOT_LIMIT, "そんなには 交換できません。"};
    count = static_cast<int32_t>(wanted);
    return **offer;
}

std::vector<Goods::Prize> Barter::GoodsOf(const World& world, const BarterOffer& offer) {
    std::vector<Goods::Prize> all;
    for (const auto& [type, id, num] : offer.goods) {
        if (type != Kind::PRIZE_TYPE_PRIZEPACK) {
            all.push_back({type, id, num});
            continue;
        }
        for (const auto* inner : world.Rewards(id))
            all.push_back({inner->item_type, inner->item_id, int64_t{inner->num} * num});
    }
    return all;
}

int32_t Barter::LeftOf(PlayerCall& call, const BarterOffer& offer) {
    const auto goods = GoodsOf(call.world, offer);
    const bool isForOnce = std::ranges::any_of(goods, &IsKeepsake);
    const auto isHis = [&call](const Goods::Prize& prize) { return IsKeepsake(prize) && IsOwned(call.player, prize); };
    if (std::ranges::any_of(goods, isHis)) return 0;
    if (offer.limit == 0) return isForOnce ? 1 : kAny;
    auto& tallies = call.Mine<BarterBook>().tallies;
    const auto tally = std::ranges::find(tallies, offer.offer_id, &BarterTally::offer_id);
    const int32_t times = tally != tallies.end() ? TimesOf(*tally, offer) : 0;
    const int32_t left = std::max(0, offer.limit - times);
    return isForOnce ? std::min(left, 1) : left;
}

void Barter::Note(PlayerCall& call, const BarterOffer& offer, int32_t count) {
    if (offer.limit == 0) return;
    auto& tallies = call.Mine<BarterBook>().tallies;
    auto tally = std::ranges::find(tallies, offer.offer_id, &BarterTally::offer_id);
    if (tally == tallies.end()) tally = tallies.insert(tallies.end(), {offer.offer_id, 0, 0});
    TimesOf(*tally, offer) += count;
}
