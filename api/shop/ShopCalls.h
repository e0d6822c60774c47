#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/result/Result.h"
#include "api/shop/Shop.h"
#include "api/user/User.h"

// The shop. What is sold for money is first bought in the platform's store (api/iap).

namespace Ivra::Http::Shop {

struct ShopResponse : Response {
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<ShopItem>> shop_items;
    std::vector<int32_t> cp_catalog_ids;  // the offers of paid currency
    RECORD(ShopResponse, usr, shop_items, cp_catalog_ids)
};

struct ShopRequest : Call<ShopRequest, ShopResponse> {
    static constexpr CallSettings call{.path = "Shop.do"};
};

struct ShopBuyResponse : Response {
    int32_t cp{};  // what is left of the paid currency
    int32_t cp_free{};
    std::vector<std::shared_ptr<Result::RewardItem>> items;
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::vector<std::shared_ptr<ShopItem>> shop_items;
    std::vector<int32_t> cp_catalog_ids;
    std::vector<int32_t> open_catalog_ids;  // offers that this purchase opened
    RECORD(ShopBuyResponse, cp, cp_free, items, cards, shop_items, cp_catalog_ids, open_catalog_ids)
};

struct ShopBuyRequest : Call<ShopBuyRequest, ShopBuyResponse> {
    static constexpr CallSettings call{.path = "ShopBuy.do"};
    int32_t catalog_id{};
    FORM_FIELDS(catalog_id)
};

}  // namespace Ivra::Http::Shop
