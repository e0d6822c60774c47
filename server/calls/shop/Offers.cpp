#include "server/calls/shop/Offers.h"

#include <algorithm>
#include <chrono>

#include "server/rules/Clock.h"

using namespace Ivra;

namespace {

enum LimitCondition : int32_t { kOwnText = 1, kOnce = 3, kMonthly = 4, kDaily = 5, kOncePerPeriod = 6 };

const std::vector<Offers::Offer>& All(const World& world) { return world.Table<Offers::Offer>("offers"); }

// Since when purchases count for its limit.
int64_t LimitStart(const Offers::Offer& offer, int32_t condition) {
    if (condition == kMonthly) return Offers::BeginOfMonth();
    if (condition == kDaily) return Clock::BeginOf(Clock::Today());
    if (condition == kOncePerPeriod && offer.period_days > 0)
        return Clock::BeginOf(Clock::FirstDayOfPeriod(offer.period_days));
    return 0;
}

bool HasBought(const PurchaseBook& book, int32_t catalogId) {
    return std::ranges::find(book.purchases, catalogId, &Purchase::catalog_id) != book.purchases.end();
}

bool HasStampOf(const Player& player, const Offers::Row& row) {
    return std::ranges::any_of(row.stamp_ids,
                               [&](int32_t id) { return std::ranges::find(player.stamps, id) != player.stamps.end(); });
}

}  // namespace

int64_t Offers::BeginOfMonth() {
    using namespace std::chrono;
    const year_month_day today{sys_days{days{Clock::Today()}}};
    return Clock::BeginOf(sys_days{today.year() / today.month() / 1}.time_since_epoch().count());
}

const std::vector<Offers::Product>& Offers::Products(const World& world) { return world.Table<Product>("products"); }

const Offers::Product* Offers::FindProduct(const World& world, const std::string& id) {
    const auto found = std::ranges::find(Products(world), id, &Product::product_id);
    return found == Products(world).end() ? nullptr : &*found;
}

const Offers::Row* Offers::FindRow(const World& world, int64_t catalogId) {
    return world.Find("catalogs", &Row::catalog_id, catalogId);
}

void Offers::Describe(const World& world, Payment& payment) {
    if (payment.offered_id > 0) return;
    const Product* const product = FindProduct(world, payment.product_id);
    if (product && payment.price == 0) payment.price = product->price;
    if (product && payment.add_cp_buy + payment.add_cp_free == 0) {
        payment.add_cp_buy = product->add_cp_buy;
        payment.add_cp_free = product->add_cp_free;
    }
    const auto& rows = world.Table<Row>("catalogs");
    const auto row = std::ranges::find(rows, payment.product_id, &Row::cp_product_id);
    if (row == rows.end()) return;
    payment.offered_id = row->catalog_id;
    if (row->prizepack_id == 0) return;
    for (const auto* prize : world.Rewards(row->prizepack_id))
        payment.prizes.push_back({prize->item_type, prize->item_id, prize->num});
}

bool Offers::IsOpen(PlayerCall& call, const Offer& offer) {
    const Row* const row = FindRow(call.world, offer.catalog_id);
    const PurchaseBook& book = call.Mine<PurchaseBook>();
    if (!row || row->start_ts > Clock::Now() || (offer.after > 0 && !HasBought(book, offer.after))) return false;
    const int32_t condition = row->buy_limit_condition;
    if (condition != kOwnText && (condition < kOnce || condition > kOncePerPeriod)) return true;
    const int64_t since = LimitStart(offer, condition);
    // What was bought while the clock was ahead doesn't count before that time.
    const auto isOfNow = [since, now = Clock::Now()](int64_t time) {
        return since == 0 || (time >= since && time <= now);
    };
    const auto bought = std::ranges::count_if(book.purchases, [&](const Purchase& purchase) {
        return purchase.catalog_id == offer.catalog_id && isOfNow(purchase.bought_ts);
    });
    const auto unbooked = std::ranges::count_if(book.payments, [&](const Payment& payment) {
        return payment.catalog_id == 0 && payment.product_id == row->cp_product_id;
    });
    return bought + unbooked < offer.limit;
}

const Offers::Offer* Offers::FindOpen(PlayerCall& call, int64_t catalogId) {
    for (const Offer& offer : All(call.world)) {
        if (offer.catalog_id == catalogId && IsOpen(call, offer)) return &offer;
    }
    return nullptr;
}

const Offers::Offer* Offers::FindOpen(PlayerCall& call, const std::string& productId) {
    for (const Offer& offer : All(call.world)) {
        const Row* const row = FindRow(call.world, offer.catalog_id);
        if (row && row->cp_product_id == productId && IsOpen(call, offer)) return &offer;
    }
    return nullptr;
}

std::vector<std::shared_ptr<Http::Shop::ShopItem>> Offers::List(PlayerCall& call) {
    std::vector<std::shared_ptr<Http::Shop::ShopItem>> list;
    for (const Offer& offer : All(call.world)) {
        if (offer.is_currency || !IsOpen(call, offer)) continue;
        const auto item = std::make_shared<Http::Shop::ShopItem>();
        item->catalog_id = offer.catalog_id;
        item->is_new = offer.is_new;
        item->is_recommend = offer.is_recommend;
        item->buy_limit_text = offer.limit_text;
        item->buy_limit_count = offer.limit;
        if (offer.period_days > 0) item->end_ts = Clock::EndOfPeriod(offer.period_days);
        item->category = offer.category;
        if (HasStampOf(call.player, *FindRow(call.world, offer.catalog_id))) item->notices.push_back(0);
        list.push_back(item);
    }
    return list;
}

std::vector<int32_t> Offers::ListCurrency(PlayerCall& call) {
    std::vector<int32_t> list;
    for (const Offer& offer : All(call.world)) {
        if (offer.is_currency && IsOpen(call, offer)) list.push_back(offer.catalog_id);
    }
    return list;
}
