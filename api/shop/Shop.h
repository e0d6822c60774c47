#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Shop {

// What the shop offers the player now, over a row of the catalogue.
struct ShopItem {
    int32_t catalog_id{};
    bool is_new{};
    bool is_recommend{};
    std::string buy_limit_text;
    int32_t buy_limit_count{};
    int64_t end_ts{};
    std::string category;  // another one than the offer's before begins a group under this heading
    std::vector<int32_t> notices;
    RECORD(ShopItem, catalog_id, is_new, is_recommend, buy_limit_text, buy_limit_count, end_ts, category, notices)
};

}  // namespace Ivra::Http::Shop
