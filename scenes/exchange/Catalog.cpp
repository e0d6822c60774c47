#include "scenes/exchange/Catalog.h"

#include <algorithm>
#include <limits>

#include "api/base/Game.h"
#include "api/base/Rules.h"
#include "api/exchange/ExchangeCalls.h"
#include "api/result/Result.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"

namespace Ivra::Scenes::Map::Exchange {

using Kind = Server::Define::Game;
using Util::Context;

namespace {

template <class Work, class Entry>
std::shared_ptr<Work> Convert(const Entry& entry) {
    auto work = std::make_shared<Work>();
    work->exchange_catalog_id = entry.exchange_catalog_id;
    work->reset_ts = entry.reset_ts;
    work->rest_num = entry.rest_num;
    work->reward_items = entry.reward_items;
    work->name = entry.name;
    work->icon = entry.icon;
    work->ribbon = entry.ribbon;
    return work;
}

}  // namespace

int32_t ExchangeCatalogWorkBase::AffordableNum(const Items& purse) const {
    int32_t most = std::numeric_limits<int32_t>::max();
    for (const Price& price : Prices(purse)) most = std::min(most, price.owned / std::max(price.num, 1));
    return most;
}

int32_t ExchangeCatalogWorkBase::MostExchanges(const Items& purse) const {
    return std::min(AffordableNum(purse), rest_num == kNoLimit ? Rules::kMostExchanges : rest_num);
}

bool ExchangeCatalogWorkBase::IsPack() const {
    return reward_items.size() > 1 || reward_items.front()->type == Kind::PRIZE_TYPE_PRIZEPACK;
}

std::string ExchangeCatalogWorkBase::Title() const {
    if (IsPack()) return name;
    const Http::Result::RewardItem& reward = *reward_items.front();
    const std::string what = Common::RewardNameFinder().GetItemName({reward.type, reward.item_id, reward.num});
    return reward.type == Kind::PRIZE_TYPE_STAMP ? what : what + "×" + std::to_string(reward.num);
}

std::string ExchangeCatalogWorkBase::IconPath() const {
    const Http::Result::RewardItem& reward = *reward_items.front();
    return icon.empty() ? Util::ItemUtil::GetRewardImagePath(reward.item_id, reward.type) : icon;
}

bool ExchangeCatalogWorkDefault::IsValid() const {
    return ExchangeCatalogWorkBase::IsValid() && !use_items.empty() && use_items.front();
}

std::vector<Price> ExchangeCatalogWorkDefault::Prices(const Items& purse) const {
    std::vector<Price> prices;
    for (const auto& item : use_items) {
        const auto isSame = [&item](const auto& one) { return one && one->item_id == item->item_id; };
        const auto owned = std::ranges::find_if(purse, isSame);
        prices.push_back(
            {Util::ItemUtil::GetItemImagePath(item->item_id), item->num, owned == purse.end() ? 0 : (*owned)->num});
    }
    return prices;
}

int32_t ExchangeCatalogWorkLuck::LuckOf(const Http::Exchange::ExchangeLuckRate& rate) {
    const auto card = Context::data().GetCardDataByEvolveId(rate.card_evolve_base_id);
    return card && card->individual ? card->individual->luk : 0;
}

int32_t ExchangeCatalogWorkLuck::UsableLuckOf(const Http::Exchange::ExchangeLuckRate& rate) {
    const int32_t luck = LuckOf(rate);
    return rate.exchange_limit < 0 ? luck : std::min(luck, rate.exchange_limit);
}

std::vector<Price> ExchangeCatalogWorkLuck::Prices(const Items&) const {
    return {{"icon_luck_point.png", consumeLuckPoint, CalcUserPossessTotalLuckPoint()}};
}

int32_t ExchangeCatalogWorkLuck::CalcUserPossessTotalLuckPoint() const {
    int32_t points = 0;
    for (const auto& rate : luckPointRates) points += UsableLuckOf(*rate) * rate->point_rate;
    return points;
}

ExchangeCatalogResponseWork::ExchangeCatalogResponseWork(const Http::Exchange::ExchangeCatalogListResponse& answer)
    : user_items(answer.user_items), end_ts(answer.end_ts), header_banner_id(answer.header_banner_id) {
    for (const auto& entry : answer.catalog_list) {
        auto work = Convert<ExchangeCatalogWorkDefault>(*entry);
        work->use_items = entry->use_items;
        if (work->IsValid()) catalog_list.push_back(std::move(work));
    }
}

ExchangeCatalogResponseWork::ExchangeCatalogResponseWork(const Http::Exchange::ExchangeLuckCatalogListResponse& answer)
    : end_ts(answer.end_ts), header_banner_id(answer.header_banner_id) {
    for (const auto& entry : answer.catalog_list) {
        auto work = Convert<ExchangeCatalogWorkLuck>(*entry);
        work->luckPointRates = entry->luck_point_rates;
        work->consumeLuckPoint = entry->consume_luck_pt;
        if (work->IsValid()) catalog_list.push_back(std::move(work));
    }
}

}  // namespace Ivra::Scenes::Map::Exchange
