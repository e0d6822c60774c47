#pragma once

#include "api/base/Record.h"
#include "api/result/Result.h"

namespace Ivra::Http::Homework {

// A mission. It is cleared once `progress` has reached `reward_count`.
struct HomeworkInfo {
    int32_t mission_id{};
    int32_t group_id{};  // above 0: it stands for a whole group of missions
    int32_t panel_pos{};
    std::string caption;
    int32_t category{};      // 0 daily, 1 weekly, 2 normal, 3 of an event
    int32_t sub_category{};  // the class by which the player can hide it; -1: always shown
    std::vector<std::shared_ptr<Result::RewardItem>> items;
    int32_t progress{};
    int32_t status{};
    int32_t sort{};
    int32_t reward_count{};
    int32_t move_id{};     // where its button leads
    int64_t move_param{};  // a quest, event or page there
    int64_t limit_ts{};    // in milliseconds since 1970; -1: no end
    std::string icon;      // instead of the first reward's
    std::string name;
    std::string detail;
    RECORD(HomeworkInfo, mission_id, group_id, panel_pos, caption, category, sub_category, items, progress, status,
           sort, reward_count, move_id, move_param, limit_ts, icon, name, detail)
};

}  // namespace Ivra::Http::Homework
