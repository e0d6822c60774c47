#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/iap/ProductCalls.h"
#include "api/master/Shop.h"
#include "api/shop/Shop.h"
#include "server/Call.h"
#include "server/calls/shop/Purchases.h"

// What the shop sells, to whom, and how often.
namespace Offers {

// One row of the table, over a row of the catalogue.
struct Offer {
    int32_t catalog_id{};
    std::string category;
    int32_t limit{1};  // how often a player may buy it, in the time that the catalogue's condition names
    std::string limit_text;
    int32_t period_days{};  // it ends after so many days, and begins anew
    int32_t after{};        // only for those who have bought this
    bool is_currency{};     // sold in the shop for currency alone
    bool is_new{}, is_recommend{};
    RECORD(Offer, catalog_id, category, limit, limit_text, period_days, after, is_currency, is_new, is_recommend)
};

using Product = ZLKIT::HttpRequest::InAppPurchase::IapProductData;
using Row = Ivra::Http::Shop::CatalogBase;

const std::vector<Product>& Products(const World& world);
// nullptr when there is none.
const Product* FindProduct(const World& world, const std::string& id);
const Row* FindRow(const World& world, int64_t catalogId);

// Adds to a payment what isn't known of it yet, as the tables have it now.
void Describe(const World& world, Payment& payment);

// The player may buy it now. What he has paid for and not booked yet counts as bought.
bool IsOpen(PlayerCall& call, const Offer& offer);
const Offer* FindOpen(PlayerCall& call, int64_t catalogId);
const Offer* FindOpen(PlayerCall& call, const std::string& productId);

std::vector<std::shared_ptr<Ivra::Http::Shop::ShopItem>> List(PlayerCall& call);
std::vector<int32_t> ListCurrency(PlayerCall& call);

int64_t BeginOfMonth();

}  // namespace Offers
