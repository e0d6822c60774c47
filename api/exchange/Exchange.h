#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/user/User.h"
#include "engine/reflect/Record.h"

namespace Ivra::Http::Exchange {

// A shop that takes items (type 0), or the luck of cards (type 1).
struct ExchangeShop {
    int32_t exchange_shop_id{};
    int32_t priority{};
    std::string title;
    int64_t start_ts{};
    int64_t end_ts{};                                     // -1: nothing is said about it; 0: no end
    std::vector<std::shared_ptr<User::Item>> user_items;  // what the player has of the items that it takes
    int32_t banner_id{};
    int32_t exchange_shop_type{};
    RECORD(ExchangeShop, exchange_shop_id, priority, title, start_ts, end_ts, user_items, banner_id, exchange_shop_type)
};

}  // namespace Ivra::Http::Exchange
