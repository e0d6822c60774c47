#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Shop {

// Something that the shop can sell; what it sells now, and to whom, the shop's answer says.
struct CatalogBase {
    int32_t catalog_id{};
    int32_t priority{};
    int32_t shopitem_id{};
    int32_t buy_limit_condition{};
    int32_t buy_type{};  // 2: sold by the store for money; others cost `price` of the paid currency
    int32_t price{};
    std::string banner_image_name;
    int32_t banner_image_size{};
    int32_t prizepack_id{};
    std::string cp_product_id;
    std::string name;
    std::string desc;
    std::string detail_desc;
    std::vector<int32_t> stamp_ids;
    std::string product_breakdown;
    int64_t start_ts{};
    RECORD(CatalogBase, catalog_id, priority, shopitem_id, buy_limit_condition, buy_type, price, banner_image_name,
           banner_image_size, prizepack_id, cp_product_id, name, desc, detail_desc, stamp_ids, product_breakdown,
           start_ts)
};

}  // namespace Ivra::Http::Shop
