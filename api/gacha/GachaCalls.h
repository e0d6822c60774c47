#pragma once

#include "api/base/Record.h"
#include "api/gacha/Gacha.h"
#include "api/presentbox/PresentBox.h"

// The calls of the lotteries.

namespace Ivra::Http::Gacha {

struct GachaResponse : Response {
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<GachaTop>> gacha_list;
    RECORD(GachaResponse, usr, gacha_list)
};

struct GachaRequest : Call<GachaRequest, GachaResponse> {
    static constexpr CallSettings call{.path = "Gacha.do"};
};

// Draws. `id` is the lottery's `gacha_id` for one draw and its `multi_gacha_id` for several.
struct GachaExecRequest : Call<GachaExecRequest, GachaExecResponse> {
    static constexpr CallSettings call{.path = "GachaExec.do"};
    int32_t id{};
    int32_t multi{};                    // 1: several free draws
    std::vector<int32_t> card_id_list;  // the player's picks, as ids of their evolution lines
    FORM_FIELDS(id, multi, card_id_list)
};

struct GachaLineUpResponse : Response {
    std::vector<std::shared_ptr<PickUp>> pickup_list;
    RECORD(GachaLineUpResponse, pickup_list)
};

// Asks for all that a lottery can bring.
struct GachaLineUpRequest : Call<GachaLineUpRequest, GachaLineUpResponse> {
    static constexpr CallSettings call{.path = "GachaLineUp.do"};
    int32_t id{};  // its `gacha_id`, or without one its `multi_gacha_id`
    FORM_FIELDS(id)
};

// A prize that was drawn earlier.
struct GachaHistoryItem : Result::RewardItem {
    int64_t time{};  // in seconds since 1970
    std::string gacha_name;
    DERIVED_RECORD(GachaHistoryItem, Result::RewardItem, time, gacha_name)
};

struct GachaHistoryResponse : Response {
    std::vector<std::shared_ptr<GachaHistoryItem>> history_list;
    RECORD(GachaHistoryResponse, history_list)
};

struct GachaHistoryRequest : Call<GachaHistoryRequest, GachaHistoryResponse> {
    static constexpr CallSettings call{.path = "GachaHistory.do"};
    int32_t id{};  // the lottery's `gacha_group_id`
    FORM_FIELDS(id)
};

struct GachaPresentExecResponse : Response {
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::vector<std::shared_ptr<GachaItem>> prizes;
    std::vector<std::shared_ptr<Result::RewardItem>> bonuses;
    std::vector<int32_t> effect_types;
    std::vector<std::shared_ptr<PresentBox::PresentReward>> present_list;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    RECORD(GachaPresentExecResponse, cards, prizes, bonuses, effect_types, present_list, notice_homework_box)
};

// Draws the lottery that a present holds.
struct GachaPresentExecRequest : Call<GachaPresentExecRequest, GachaPresentExecResponse> {
    static constexpr CallSettings call{.path = "GachaPresentExec.do"};
    int64_t present_id{};
    FORM_FIELDS(present_id)
};

}  // namespace Ivra::Http::Gacha
