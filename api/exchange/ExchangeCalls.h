#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/exchange/Exchange.h"
#include "api/result/Result.h"
#include "api/user/User.h"

// What the exchange shops offer, and the exchanges.

namespace Ivra::Http::Exchange {

// An offer for items. The numbers of `use_items` are the price of one exchange.
struct ExchangeCatalog {
    int32_t exchange_catalog_id{};
    int32_t priority{};
    int64_t reset_ts{};  // when `rest_num` starts anew; 0: never
    int32_t rest_num{};  // exchanges left; -1: no limit
    std::vector<std::shared_ptr<User::Item>> use_items;
    std::vector<std::shared_ptr<Result::RewardItem>> reward_items;
    std::string name;
    std::string icon;  // instead of the reward's own
    std::string ribbon;
    RECORD(ExchangeCatalog, exchange_catalog_id, priority, reset_ts, rest_num, use_items, reward_items, name, icon,
           ribbon)
};

// What the luck of an evolution line is worth.
struct ExchangeLuckRate {
    int32_t card_evolve_base_id{};
    int32_t point_rate{};      // for each point of luck
    int32_t exchange_limit{};  // the most luck that it can give; below 0: no limit
    RECORD(ExchangeLuckRate, card_evolve_base_id, point_rate, exchange_limit)
};

// An offer for luck points.
struct ExchangeLuckCatalog {
    int32_t exchange_catalog_id{};
    int32_t priority{};
    int64_t reset_ts{};
    int32_t rest_num{};
    int32_t consume_luck_pt{};  // the price of one exchange
    std::vector<std::shared_ptr<Result::RewardItem>> reward_items;
    std::vector<std::shared_ptr<ExchangeLuckRate>> luck_point_rates;  // of the lines that it takes
    std::string name;
    std::string icon;
    std::string ribbon;
    RECORD(ExchangeLuckCatalog, exchange_catalog_id, priority, reset_ts, rest_num, consume_luck_pt, reward_items,
           luck_point_rates, name, icon, ribbon)
};

// Its types are its own: 2 is an item.
struct ExchangeItem {
    int32_t type{};
    int32_t item_id{};
    int32_t num{};
    bool is_new{};
    RECORD(ExchangeItem, type, item_id, num, is_new)
};

struct ExchangeShopListResponse : Response {
    std::vector<std::shared_ptr<ExchangeShop>> shop_list;
    RECORD(ExchangeShopListResponse, shop_list)
};

struct ExchangeShopListRequest : Call<ExchangeShopListRequest, ExchangeShopListResponse> {
    static constexpr CallSettings call{.path = "ExchangeShopList.do"};
    int32_t event_portal_id{};  // 0: all shops
    FORM_FIELDS(event_portal_id)
};

struct ExchangeCatalogListResponse : Response {
    std::vector<std::shared_ptr<ExchangeCatalog>> catalog_list;
    std::vector<std::shared_ptr<User::Item>> user_items;  // what the player has of the items that it takes
    int64_t end_ts{};                                     // -1: nothing is said about it
    int32_t header_banner_id{};
    RECORD(ExchangeCatalogListResponse, catalog_list, user_items, end_ts, header_banner_id)
};

struct ExchangeCatalogListRequest : Call<ExchangeCatalogListRequest, ExchangeCatalogListResponse> {
    static constexpr CallSettings call{.path = "ExchangeCatalogList.do"};
    int32_t exchange_shop_id{};
    FORM_FIELDS(exchange_shop_id)
};

struct ExchangeLuckCatalogListResponse : Response {
    std::vector<std::shared_ptr<ExchangeLuckCatalog>> catalog_list;
    int64_t end_ts{};
    int32_t header_banner_id{};
    RECORD(ExchangeLuckCatalogListResponse, catalog_list, end_ts, header_banner_id)
};

struct ExchangeLuckCatalogListRequest : Call<ExchangeLuckCatalogListRequest, ExchangeLuckCatalogListResponse> {
    static constexpr CallSettings call{.path = "ExchangeLuckCatalogList.do"};
    int32_t exchange_shop_id{};
    FORM_FIELDS(exchange_shop_id)
};

struct ExchangeExecResponse : Response {
    std::vector<std::shared_ptr<ExchangeItem>> received_list;
    std::vector<std::shared_ptr<ExchangeItem>> failed_list;  // there was no room for them
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::shared_ptr<User::UserInfo> user;  // nullptr: the player's state stands where it stood
    std::shared_ptr<User::NoticeDetail> notice_present_box;
    std::shared_ptr<User::NoticeDetail> notice_evolve_box;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(ExchangeExecResponse, received_list, failed_list, cards, user, notice_present_box, notice_evolve_box,
           notice_homework_box, notice_panel_boxes)
};

struct ExchangeExecRequest : Call<ExchangeExecRequest, ExchangeExecResponse> {
    static constexpr CallSettings call{.path = "ExchangeExec.do"};
    int32_t exchange_shop_id{};
    int32_t exchange_catalog_id{};
    int32_t exchange_num{};
    FORM_FIELDS(exchange_shop_id, exchange_catalog_id, exchange_num)
};

struct ExchangeLuckExecResponse : ExchangeExecResponse {
    std::vector<std::shared_ptr<Card::CardInfo>> material_cards;  // those that gave their luck
    DERIVED_RECORD(ExchangeLuckExecResponse, ExchangeExecResponse, material_cards)
};

struct ExchangeLuckExecRequest : Call<ExchangeLuckExecRequest, ExchangeLuckExecResponse> {
    static constexpr CallSettings call{.path = "ExchangeLuckExec.do"};
    int32_t exchange_shop_id{};
    int32_t exchange_catalog_id{};
    int32_t exchange_num{};
    std::vector<int32_t> use_luck_card_base_ids;  // the evolution lines that give luck, and how much each
    std::vector<int32_t> use_luck_nums;
    FORM_FIELDS(exchange_shop_id, exchange_catalog_id, exchange_num, use_luck_card_base_ids, use_luck_nums)
};

}  // namespace Ivra::Http::Exchange
