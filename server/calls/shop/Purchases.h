#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/Call.h"

// What a player has paid for and bought. Money brings currency at once; whatever else a payment is for, the player gets
// when he books an offer with it, which he can do once.

// Paid in the store.
struct Payment {
    std::string token;  // the store's name for it
    std::string product_id;
    int32_t price{};
    int64_t paid_ts{};
    bool is_acknowledged{};
    bool is_completed{};   // its currency has been credited
    int32_t catalog_id{};  // what it was booked for; 0: nothing yet
    int32_t add_cp_buy{}, add_cp_free{};  // the currency that it brings, even if the product is gone by then
    RECORD(Payment, token, product_id, price, paid_ts, is_acknowledged, is_completed, catalog_id, add_cp_buy,
           add_cp_free)
};

struct Purchase {
    int32_t catalog_id{};
    int64_t bought_ts{};
    RECORD(Purchase, catalog_id, bought_ts)
};

struct PurchaseBook {
    int32_t birth_year{}, birth_month{};  // 0 until he has told
    std::vector<Payment> payments;
    std::vector<Purchase> purchases;
    RECORD(PurchaseBook, birth_year, birth_month, payments, purchases)

    Payment* Find(const std::string& token);
    // What he has paid since then, in yen.
    int64_t PaidSince(int64_t time) const;
};
