#pragma once

#include <cstdint>
#include <string>

namespace ZLKIT::InAppPurchase {

// Paid currency as the platform's store sells it.
struct ProductInfo {
    int32_t product_type_id{};
    std::string product_id;
    std::string name;
    std::string store_view_price;  // with its currency
    int32_t add_cp_buy{};
    int32_t add_cp_free{};
    double amount{};
    std::string currency_code;
    int32_t google_promo_flg{};
};

}  // namespace ZLKIT::InAppPurchase
