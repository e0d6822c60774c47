#include "server/Call.h"

// What can be bought for money.

namespace {

Json CpProductList(PlayerCall&) { return {{"product_list", Json::array()}}; }
ANSWER("iap/CpProductList.do", CpProductList)

}  // namespace
