#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// What the store knows of its customers. The game's own records are kept apart from it, as if it were somebody else's.

struct SoldProduct {
    std::string token;
    std::string product_id;
    std::string payload;
    int64_t ordered_ts{};  // when the customer chose to pay
    int64_t paid_ts{};     // in the future while somebody has still to approve it
    bool is_consumed{};    // delivered
    RECORD(SoldProduct, token, product_id, payload, ordered_ts, paid_ts, is_consumed)
};

struct Customer {
    std::vector<SoldProduct> purchases;
    RECORD(Customer, purchases)
};
