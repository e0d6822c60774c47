#pragma once

#include "api/base/Record.h"
#include "api/event/Event.h"
#include "api/exchange/Exchange.h"
#include "api/user/User.h"

// The guide to evolution: which cards can evolve, what the others lack, and where to get it.

namespace Ivra::Http::Card {

// A card of the player, and why it can't evolve yet.
struct EvolveNaviCard {
    int32_t evolve_id{};
    int32_t base_id{};
    int32_t rarity{};
    int32_t level{};
    bool is_open_drop_stage{};
    bool less_material{};
    bool less_level_max{};
    bool less_material_evolve{};
    RECORD(EvolveNaviCard, evolve_id, base_id, rarity, level, is_open_drop_stage, less_material, less_level_max,
           less_material_evolve)
};

// A card that an evolution uses up, and what its `type` leaves to do: 0 nothing, 1 to raise its luck, 2 to evolve
// another card to it, 3 to find it.
struct EvolveMaterial {
    int32_t base_id{};
    int32_t type{};
    int32_t now_luk{};
    int32_t need_luk{};
    RECORD(EvolveMaterial, base_id, type, now_luk, need_luk)
};

// Where a material can be got: 1 in the quest `id`, 2 in an exchange shop, 3 in a quest of the trial library, 4 nowhere
// for now.
struct EvolveMaterialPlace {
    int32_t id{};
    int32_t type{};
    int64_t end_ts{};
    std::shared_ptr<Exchange::ExchangeShop> shop;
    RECORD(EvolveMaterialPlace, id, type, end_ts, shop)
};

struct EvolveNaviResponse : Response {
    std::vector<std::shared_ptr<EvolveNaviCard>> evolve_less_cards;     // can't evolve yet
    std::vector<std::shared_ptr<EvolveNaviCard>> evolve_bringup_cards;  // to be grown first
    std::vector<std::shared_ptr<EvolveNaviCard>> evolve_cards;          // can evolve
    std::shared_ptr<User::NoticeDetail> evolve_bringup_notice;
    std::shared_ptr<User::NoticeDetail> evolve_notice;
    RECORD(EvolveNaviResponse, evolve_less_cards, evolve_bringup_cards, evolve_cards, evolve_bringup_notice,
           evolve_notice)
};

struct EvolveNaviRequest : Call<EvolveNaviRequest, EvolveNaviResponse> {
    static constexpr CallSettings call{.path = "EvolveNavi.do"};
};

struct EvolveMaterialListResponse : Response {
    std::vector<std::shared_ptr<EvolveMaterial>> materials;
    RECORD(EvolveMaterialListResponse, materials)
};

struct EvolveMaterialListRequest : Call<EvolveMaterialListRequest, EvolveMaterialListResponse> {
    static constexpr CallSettings call{.path = "EvolveMaterialList.do"};
    int32_t base_id{};
    FORM_FIELDS(base_id)
};

struct EvolveMaterialPlaceListResponse : Response {
    std::vector<std::shared_ptr<EvolveMaterialPlace>> em_place_list;
    std::vector<std::shared_ptr<Event::EventInfo>> event_list;
    RECORD(EvolveMaterialPlaceListResponse, em_place_list, event_list)
};

struct EvolveMaterialPlaceListRequest : Call<EvolveMaterialPlaceListRequest, EvolveMaterialPlaceListResponse> {
    static constexpr CallSettings call{.path = "EvolveMaterialPlaceList.do"};
    int32_t base_id{};
    FORM_FIELDS(base_id)
};

struct GetCardObtainRouteResponse : Response {
    std::shared_ptr<Event::EventInfo> trial;  // the trial that gives the card
    int64_t trial_start_ts{};                 // 0: not known
    bool enabled_gacha{};
    bool enabled_exchange_shop{};
    bool enabled_shop{};
    RECORD(GetCardObtainRouteResponse, trial, trial_start_ts, enabled_gacha, enabled_exchange_shop, enabled_shop)
};

struct GetCardObtainRouteRequest : Call<GetCardObtainRouteRequest, GetCardObtainRouteResponse> {
    static constexpr CallSettings call{.path = "GetCardObtainRoute.do"};
    int32_t card_base_id{};
    FORM_FIELDS(card_base_id)
};

}  // namespace Ivra::Http::Card
