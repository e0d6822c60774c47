#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Ivra::Http::Shop {
struct CatalogBase;
struct ShopItem;
}  // namespace Ivra::Http::Shop

namespace Ivra::Scenes::Common {

// Something that the shop can sell.
struct CatalogData {
    explicit CatalogData(const Http::Shop::CatalogBase& row);

    int32_t CatalogId;
    int32_t BuyLimitCondition;
    int32_t BuyType;
    int32_t Price;
    std::string BannerImageName;
    int32_t BannerImageSize;
    int32_t PrizePackId;
    std::string CpProductId;  // the store's product
    std::string Name;
    std::string Description;
    std::string Detail;
    std::string ProductBreakdown;
    std::vector<int32_t> StampIds;  // at most two

    bool HasStamp() const { return !StampIds.empty(); }
};

// What the shop offers the player now.
struct ShopItemData {
    // Why the player may not want it.
    enum class NoticeType : int32_t { DuplicateStamp, DuplicateBattlepass };

    explicit ShopItemData(const Http::Shop::ShopItem& offer);

    int32_t CatalogId;
    bool IsNew;
    bool IsRecommend;
    std::string BuyLimitText;
    int32_t BuyLimitCount;
    int64_t EndTimestamp;
    std::string Category;
    std::vector<NoticeType> Notices;

    bool HasNotice() const { return !Notices.empty(); }
};

}  // namespace Ivra::Scenes::Common
