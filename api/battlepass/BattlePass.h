#pragma once

#include "api/base/Record.h"

namespace Ivra::Http::BattlePass {

// What earns extra points for the battle pass. The conditions are numbers in decimal text: how many words, or the id of
// a theme, card or quest; the second is the length that a theme's words must have, empty for any.
struct BattlePassBonus {
    int32_t bonus_type{};
    std::string condition_value_1;
    std::string condition_value_2;
    int32_t reward_value{};
    int32_t limit{};  // times a day
    RECORD(BattlePassBonus, bonus_type, condition_value_1, condition_value_2, reward_value, limit)
};

// How often a battle fulfilled a bonus. The day's count includes the battle.
struct BattlePassBonusResult {
    int32_t achieve_count{};
    int32_t todays_count{};
    std::shared_ptr<BattlePassBonus> bonus;
    RECORD(BattlePassBonusResult, achieve_count, todays_count, bonus)
};

// The same for the day alone.
struct BattlePassDailyBonus {
    int32_t todays_count{};
    std::shared_ptr<BattlePassBonus> bonus;
    RECORD(BattlePassDailyBonus, todays_count, bonus)
};

// The player's state in a battle pass.
struct GetBattlePassDetailResponse : Response {
    int32_t event_id{};
    int32_t total_point{};
    int32_t todays_point{};
    int32_t daily_point_upper_limit{};  // -1: no limit
    std::string how_to_play_webview;
    std::vector<std::shared_ptr<BattlePassDailyBonus>> daily_bonus_list;
    bool is_paid_user{};
    RECORD(GetBattlePassDetailResponse, event_id, total_point, todays_point, daily_point_upper_limit,
           how_to_play_webview, daily_bonus_list, is_paid_user)
};

struct GetBattlePassDetailRequest : Call<GetBattlePassDetailRequest, GetBattlePassDetailResponse> {
    static constexpr CallSettings call{.path = "GetBattlePassDetail.do"};
    int32_t event_id{};
    FORM_FIELDS(event_id)
};

}  // namespace Ivra::Http::BattlePass
