#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/quest/QuestInfo.h"
#include "engine/reflect/Record.h"

// What runs for a while, as the player sees it. Times are milliseconds since 1970 in UTC; 0 is no time.

namespace Ivra::Http::Event {

// A trial, or another event with quests of its own.
struct EventInfo {
    int32_t event_id{};
    int32_t stage_id{};
    int32_t type{};
    int32_t luk{};
    int64_t event_start_ts{};
    int64_t event_end_ts{};
    bool is_clear{};
    bool is_library{};  // open because the player reopened it
    bool is_open{};
    bool is_beginner{};
    std::vector<std::shared_ptr<Quest::QuestInfo>> quest_list;
    int32_t daily_limit_num{};  // entries left today; below 0: no limit
    int64_t trial_start_ts{};   // when a closed trial comes back
    RECORD(EventInfo, event_id, stage_id, type, luk, event_start_ts, event_end_ts, is_clear, is_library, is_open,
           is_beginner, quest_list, daily_limit_num, trial_start_ts)
};

// The period in which an event's banners hang: a picture and the button below it.
struct Display {
    int32_t banner_id{};
    int32_t under_banner_id{};
    int32_t term_type{};
    int32_t display_num1{};
    int32_t display_num2{};
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(Display, banner_id, under_banner_id, term_type, display_num1, display_num2, start_ts, end_ts)
};

}  // namespace Ivra::Http::Event
