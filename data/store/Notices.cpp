// Banners, web pages, products, login bonuses and rooms: small things that screens announce.

#include <algorithm>

#include "api/actroom/ActRoom.h"
#include "api/loginbonus/LoginBonus.h"
#include "api/master/Banner.h"
#include "data/context/Context.h"
#include "data/store/Tables.h"
#include "data/store/model/ProductInfo.h"
#include "data/util/Extensions.h"

namespace Ivra::Util {

using Http::BannerBase;
using ZLKIT::InAppPurchase::ProductInfo;

namespace {

constexpr int32_t kLastBannerPlace = 12;  // single banners are looked for in the places from 0 to this
constexpr size_t kMostRooms = 100;
constexpr std::string_view kAccountMark = "{id}";

}  // namespace

int32_t IDataRepository::UpdateBannerBase(std::vector<BannerBase> rows) {
    tables_->banners.clear();
    for (const auto& row : Share(std::move(rows))) tables_->banners[row->display_id].push_back(row);
    return static_cast<int32_t>(tables_->banners.size());
}

Records<const BannerBase> IDataRepository::GetBannerBase(int32_t display_id) const {
    return ListOf(tables_->banners, display_id);
}

std::shared_ptr<const BannerBase> IDataRepository::GetBannerBaseData(int32_t banner_id) const {
    for (int32_t place = kLastBannerPlace; place >= 0; --place) {
        const auto& banners = ListOf(tables_->banners, place);
        const auto found = std::ranges::find_if(banners, [&](const auto& row) { return row->banner_id == banner_id; });
        if (found != banners.end()) return *found;
    }
    return nullptr;
}

int32_t IDataRepository::UpdateWebViewURLBase(const std::vector<Http::WebViewURLBase>& rows) {
    tables_->webViewUrls.clear();
    for (const auto& row : rows) tables_->webViewUrls[row.id_str] = row.url;
    return static_cast<int32_t>(tables_->webViewUrls.size());
}

std::string IDataRepository::GetWebViewURLBase(const std::string& key) const {
    std::string url = ListOf(tables_->webViewUrls, key);
    ReplaceAll(url, kAccountMark, Context::UserId());
    return url;
}

int32_t IDataRepository::UpdateCPProduct(const Records<ProductInfo>& products) {
    products_.clear();
    for (const auto& product : products) products_[product->product_id] = product;
    return static_cast<int32_t>(products_.size());
}

std::shared_ptr<ProductInfo> IDataRepository::GetCPProductInfo(const std::string& product_id) const {
    return Find(products_, product_id);
}

void IDataRepository::updateLoginBonus(const std::optional<Records<Http::LoginBonus::LoginBonusInfo>>& bonuses) {
    if (!bonuses) return;
    loginBonuses_ = *bonuses;
    LoginBonusExeFlag = false;
}

void IDataRepository::recordRoomID(const Records<Http::ActRoom::ActRoom>& rooms) {
    std::map<int64_t, bool> listed;
    for (const auto& room : rooms) {
        // A full record takes no more rooms and is empty afterwards.
        if (isRoomNew_.size() >= kMostRooms) break;
        const bool isNew = isRoomNew_.emplace(room->room_id, true).second;
        isRoomNew_[room->room_id] = listed[room->room_id] = isNew;
    }
    isRoomNew_ = std::move(listed);
}

bool IDataRepository::isNewRoom(int64_t roomID) const {
    const auto room = isRoomNew_.find(roomID);
    return room == isRoomNew_.end() || room->second;
}

void IDataRepository::initAverageFrameRate() {
    if (!averageFrameRate_) averageFrameRate_.emplace();
    averageFrameRate_->init();
}

void IDataRepository::startAverageFrameRate() {
    if (averageFrameRate_) averageFrameRate_->start();
}

void IDataRepository::updateAverageFrameRate() {
    if (averageFrameRate_) averageFrameRate_->update();
}

}  // namespace Ivra::Util
