#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/Call.h"

// What a player has paid for and bought. Money brings currency at once; whatever else a payment is for, the player gets
// when he books an offer with it, which he can do once.

struct PaidPrize {
    int32_t type{}, id{}, num{};  // as in Goods::Prize
    RECORD(PaidPrize, type, id, num)

    bool operator==(const PaidPrize&) const = default;
};

// Paid in the store. It brings what the shop offered when the player went there, whatever an update has changed since.
struct Payment {
    std::string token;  // the store's name for it
    std::string product_id;
    int32_t price{};
    int64_t paid_ts{};
    bool is_acknowledged{};
    bool is_completed{};                  // its currency has been credited
    int32_t catalog_id{};                 // what it was booked for; 0: nothing yet
    int32_t add_cp_buy{}, add_cp_free{};  // the currency that it brings
    int32_t offered_id{};                 // the offer that it is for; 0: unknown, as in all of former versions
    std::vector<PaidPrize> prizes;        // what that brings besides
    RECORD(Payment, token, product_id, price, paid_ts, is_acknowledged, is_completed, catalog_id, add_cp_buy,
           add_cp_free, offered_id, prizes)

    bool operator==(const Payment&) const = default;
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
    std::vector<Payment> orders;  // what he went to pay for, and when; a product has several if its offer has changed
    RECORD(PurchaseBook, birth_year, birth_month, payments, purchases, orders)

    Payment* Find(const std::string& token);
    void Order(Payment order);
    // Takes the order that was valid at that time, and forgets the product's others. Without any, only the product is
    // known.
    Payment TakeOrder(const std::string& productId, int64_t time);
    // What he has paid since then, in yen.
    int64_t PaidSince(int64_t time) const;
};
