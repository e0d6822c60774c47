#pragma once

#include <cstdint>

namespace Ivra {

// Items of the master data that screens know by name. The paid currency is RAINBOW_IVRA, the word tree's flowers are
// SILVER_IVRA.
struct ItemDef {
    static constexpr int32_t GACHA_PREMIUM = 1000;
    static constexpr int32_t AP_IVRA = 4;
    static constexpr int32_t RAINBOW_IVRA = 100001;
    static constexpr int32_t SILVER_IVRA = 201001;
    static constexpr int32_t BEAN = 201002;
    static constexpr int32_t ATK_AGEDAMA = 201003;
    static constexpr int32_t HP_AGEDAMA = 201004;
    static constexpr int32_t EVOLVE_ITEM = 201005;
    static constexpr int32_t PONPON_TERA = 202001;
    static constexpr int32_t ABURAAGE = 202002;
    static constexpr int32_t SKILRUSH_KEY = 202003;
    static constexpr int32_t YUSYA_SUZU = 203001;
    static constexpr int32_t KOTONO_SUZU = 203002;
    static constexpr int32_t KENJA_SUZU = 203003;
    static constexpr int32_t KENDAMA_FIRE_SILVER = 203004;
    static constexpr int32_t KENDAMA_FIRE_GOLD = 203005;
    static constexpr int32_t KENDAMA_FIRE_RAINBOW = 203006;
    static constexpr int32_t KENDAMA_WATER_SILVER = 203007;
    static constexpr int32_t KENDAMA_WATER_GOLD = 203008;
    static constexpr int32_t KENDAMA_WATER_RAINBOW = 203009;
    static constexpr int32_t KENDAMA_WOOD_SILVER = 203010;
    static constexpr int32_t KENDAMA_WOOD_GOLD = 203011;
    static constexpr int32_t KENDAMA_WOOD_RAINBOW = 203012;
    static constexpr int32_t KENDAMA_LIGHT_SILVER = 203013;
    static constexpr int32_t KENDAMA_LIGHT_GOLD = 203014;
    static constexpr int32_t KENDAMA_LIGHT_RAINBOW = 203015;
    static constexpr int32_t KENDAMA_DARK_SILVER = 203016;
    static constexpr int32_t KENDAMA_DARK_GOLD = 203017;
    static constexpr int32_t KENDAMA_DARK_RAINBOW = 203018;
    static constexpr int32_t GACHA_3TO5 = 204001;
    static constexpr int32_t GACHA_4TO5 = 204002;
    static constexpr int32_t GACHA_4 = 204003;
    static constexpr int32_t GACHA_5 = 204004;
    static constexpr int32_t GACHA_JINGI = 204005;
    static constexpr int32_t GACHA_EVENT = 204006;
    static constexpr int32_t GACHA_MATERIAL_3 = 204007;
    static constexpr int32_t GOLD_IVRA = 205001;
    static constexpr int32_t GOD_BLUE_MAX = 301001;
    static constexpr int32_t GOD_BLUE_100 = 301002;
    static constexpr int32_t LIMIT_BONUS_ITEM = 302001;
    static constexpr int32_t LIMIT_BONUS_RESET = 302101;
    static constexpr int32_t MANYOU_DAHA_MAX = 303001;
};

}  // namespace Ivra
