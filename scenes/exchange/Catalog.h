#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "scenes/exchange/Argument.h"

namespace Ivra::Http {
namespace Exchange {
struct ExchangeCatalogListResponse;
struct ExchangeLuckCatalogListResponse;
struct ExchangeLuckRate;
}  // namespace Exchange
namespace User {
struct Item;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Map::Exchange {

using Items = std::vector<std::shared_ptr<Http::User::Item>>;
using Rewards = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

// A part of what an exchange costs, and what the player has of it.
struct Price {
    std::string picture;
    int32_t num;
    int32_t owned;
};

// An offer of a shop, whatever the shop takes.
class ExchangeCatalogWorkBase {
public:
    static constexpr int32_t kNoLimit = -1;

    int32_t exchange_catalog_id{};
    int64_t reset_ts{};  // when `rest_num` begins anew; 0: never
    int32_t rest_num{};  // exchanges left
    Rewards reward_items;
    std::string name, icon, ribbon;

    virtual ~ExchangeCatalogWorkBase() = default;
    virtual CatalogType Type() const = 0;
    virtual bool IsValid() const { return !reward_items.empty() && reward_items.front(); }
    // `purse` is what the player has of the items that the shop takes.
    virtual std::vector<Price> Prices(const Items& purse) const = 0;

    // How often he could pay for it, and how often he may have it.
    int32_t AffordableNum(const Items& purse) const;
    int32_t MostExchanges(const Items& purse) const;
    bool IsPack() const;
    // What the player gets, as he reads and sees it.
    std::string Title() const;
    std::string IconPath() const;
};
using OfferPtr = std::shared_ptr<const ExchangeCatalogWorkBase>;

// An offer for items.
class ExchangeCatalogWorkDefault : public ExchangeCatalogWorkBase {
public:
    Items use_items;

    CatalogType Type() const override { return CatalogType::Default; }
    bool IsValid() const override;
    std::vector<Price> Prices(const Items& purse) const override;
};

// An offer for the luck of cards. Each evolution line has its own rate.
class ExchangeCatalogWorkLuck : public ExchangeCatalogWorkBase {
public:
    std::vector<std::shared_ptr<Http::Exchange::ExchangeLuckRate>> luckPointRates;
    int32_t consumeLuckPoint{};

    CatalogType Type() const override { return CatalogType::Luck; }
    std::vector<Price> Prices(const Items& purse) const override;
    int32_t CalcUserPossessTotalLuckPoint() const;
    bool IsProductAvailable() const { return CalcUserPossessTotalLuckPoint() >= consumeLuckPoint; }

    // The luck that the player's card of a line has, and how much of it the shop takes.
    static int32_t LuckOf(const Http::Exchange::ExchangeLuckRate& rate);
    static int32_t UsableLuckOf(const Http::Exchange::ExchangeLuckRate& rate);
};

// A shop's catalogue, without offers that are incomplete.
struct ExchangeCatalogResponseWork {
    explicit ExchangeCatalogResponseWork(const Http::Exchange::ExchangeCatalogListResponse& answer);
    explicit ExchangeCatalogResponseWork(const Http::Exchange::ExchangeLuckCatalogListResponse& answer);

    std::vector<OfferPtr> catalog_list;
    Items user_items;
    int64_t end_ts;  // 0 or less: none
    int32_t header_banner_id;
};

}  // namespace Ivra::Scenes::Map::Exchange
