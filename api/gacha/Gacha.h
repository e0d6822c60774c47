#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/result/Result.h"
#include "api/user/User.h"

// Lotteries: what is on offer, and what a draw brings. Everything in them is an item like those of other rewards.

namespace Ivra::Http::Gacha {

// What a draw costs.
struct Resource : Result::RewardItem {
    std::vector<std::string> desc_list;  // notes beside the button, in turns
    int32_t own{};
    DERIVED_RECORD(Resource, Result::RewardItem, desc_list, own)
};

// One entry of a lottery's lineup. `val` is its chance, in thousandths of a percent.
struct PickUp : Result::RewardItem {
    bool pick_up{};  // more likely than usual
    int32_t category{};
    bool is_banner{};  // no prize: `item_id` is the number of a banner
    std::string card_desc;
    DERIVED_RECORD(PickUp, Result::RewardItem, pick_up, category, is_banner, card_desc)
};

// A lottery. `gacha_id` is for one draw, `multi_gacha_id` for several at once.
struct GachaTop {
    int32_t gacha_id{};
    int32_t multi_gacha_id{};
    int32_t gacha_group_id{};
    int32_t multi_count{};
    int32_t category{};  // 1 free, 4 and 6: the player picks whom the draw can bring
    bool is_stepup{};
    std::vector<std::shared_ptr<PickUp>> pickup_list;
    std::shared_ptr<Resource> item;
    std::shared_ptr<Resource> multi_item;
    int64_t end_ts{};
    std::string bgm;
    int32_t banner_id{};
    bool is_new{};
    int32_t tag_no{};
    std::string free_txt;
    bool is_skip{};  // the draw isn't played
    int32_t step_no{};
    std::string desc;
    bool is_detail_disp{};
    RECORD(GachaTop, gacha_id, multi_gacha_id, gacha_group_id, multi_count, category, is_stepup, pickup_list, item,
           multi_item, end_ts, bgm, banner_id, is_new, tag_no, free_txt, is_skip, step_no, desc, is_detail_disp)
};

struct GachaItem : Result::RewardItem {
    int32_t before_num{};  // the card's luck before and after
    int32_t after_num{};
    int32_t param{};                     // the card that the presentation begins with, when `play_type` is 3
    int32_t duplication_item_base_id{};  // given for a card that the player had
    int32_t duplication_item_num{};
    int32_t play_type{};
    DERIVED_RECORD(GachaItem, Result::RewardItem, before_num, after_num, param, duplication_item_base_id,
                   duplication_item_num, play_type)
};

struct GachaExecResponse : Response {
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::vector<std::shared_ptr<GachaItem>> prizes;
    std::vector<std::shared_ptr<Result::RewardItem>> bonuses;
    std::vector<int32_t> effect_types;  // how the draw is played, step by step
    std::shared_ptr<User::UserInfo> usr;
    std::string free_gacha_banner;
    RECORD(GachaExecResponse, cards, prizes, bonuses, effect_types, usr, free_gacha_banner)
};

// A draw that came with a purchase.
struct GachaResult {
    int32_t item_id{};  // the item that was opened by it
    std::vector<std::shared_ptr<Card::CardInfo>> cards;
    std::vector<std::shared_ptr<GachaItem>> prizes;
    std::vector<std::shared_ptr<Result::RewardItem>> bonuses;
    std::vector<int32_t> effect_types;
    RECORD(GachaResult, item_id, cards, prizes, bonuses, effect_types)
};

}  // namespace Ivra::Http::Gacha
