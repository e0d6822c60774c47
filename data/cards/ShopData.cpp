/*
 * Builds the shop's records from the API's rows field by field; only the stamp ids and the notices
 * are filtered on the way.
 */
#include "data/cards/ShopData.h"

#include <algorithm>

#include "api/master/Shop.h"
#include "api/shop/Shop.h"

namespace Ivra::Scenes::Common {

// The min keeps the end of the range inside the row's list: three stamp ids give the first two,
// one gives one, none leaves HasStamp false.
CatalogData::CatalogData(const Http::Shop::CatalogBase& row)
    : CatalogId(row.catalog_id),
      BuyLimitCondition(row.buy_limit_condition),
      BuyType(row.buy_type),
      Price(row.price),
      BannerImageName(row.banner_image_name),
      BannerImageSize(row.banner_image_size),
      PrizePackId(row.prizepack_id),
      CpProductId(row.cp_product_id),
      Name(row.name),
      Description(row.desc),
      Detail(row.detail_desc),
      ProductBreakdown(row.product_breakdown),
      StampIds(row.stamp_ids.begin(), row.stamp_ids.begin() + std::min<size_t>(row.stamp_ids.size(), 2)) {}

ShopItemData::ShopItemData(const Http::Shop::ShopItem& offer)
    : CatalogId(offer.catalog_id),
      IsNew(offer.is_new),
      IsRecommend(offer.is_recommend),
      BuyLimitText(offer.buy_limit_text),
      BuyLimitCount(offer.buy_limit_count),
      EndTimestamp(offer.end_ts),
      Category(offer.category) {
    for (const int32_t notice : offer.notices) {
        const auto type = static_cast<NoticeType>(notice);
        // Numbers without a name in NoticeType are dropped, so an offer with only such notices has
        // HasNotice false.
        if (type == NoticeType::DuplicateStamp || type == NoticeType::DuplicateBattlepass) Notices.push_back(type);
    }
}

}  // namespace Ivra::Scenes::Common
