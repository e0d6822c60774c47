#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// How far the player has come with a quest. The data store lays it over the quest's master row.

namespace Ivra::Http {

namespace Event {

// A notice at the entry of a quest. Where the two texts are equal it is shown once.
struct NoticeText {
    int32_t interval_type{};
    std::string solo_text;
    std::string multi_text;
    RECORD(NoticeText, interval_type, solo_text, multi_text)
};

}  // namespace Event

namespace Quest {

// What opens a locked quest: clearing another one, or without `quest_id`, owning cards.
struct ConditionInfo {
    int32_t rarity{};
    int32_t element{};
    int32_t num{};
    int32_t quest_id{};
    RECORD(ConditionInfo, rarity, element, num, quest_id)
};

struct ReleaseCondition {
    bool is_mask{};  // the quest is locked
    std::shared_ptr<ConditionInfo> condition_info;
    RECORD(ReleaseCondition, is_mask, condition_info)
};

// `ap` and `multi_ap` are what the entry costs this player now, alone and with others.
struct QuestInfo {
    int32_t quest_id{};
    int32_t ap_item_id{};
    int32_t ap{};
    int32_t sort_id{};
    int32_t quest_mode{};
    int32_t multi_ap{};
    int32_t badge_type{};                // whose discount to announce: 1 both, 2 alone, 3 with others
    std::vector<int32_t> mission_clear;  // above 0: cleared; in the order of the missions' ids
    bool is_clear{};                     // in whichever way
    bool is_clear_multi{};
    bool is_clear_solo{};
    std::shared_ptr<ReleaseCondition> release_condition;
    bool is_first{};
    bool is_first_clear{};  // the battle just reported was the first to clear it
    bool is_display_event_badge{};
    std::vector<std::shared_ptr<Event::NoticeText>> notice_list;
    RECORD(QuestInfo, quest_id, ap_item_id, ap, sort_id, quest_mode, multi_ap, badge_type, mission_clear, is_clear,
           is_clear_multi, is_clear_solo, release_condition, is_first, is_first_clear, is_display_event_badge,
           notice_list)
};

// An entry of the home screen: a text and a picture for the place that `type` names.
struct QuestTicker {
    int32_t type{};
    std::string comment;
    std::string banner_name;
    int64_t start_tm{};
    int64_t end_tm{};
    RECORD(QuestTicker, type, comment, banner_name, start_tm, end_tm)
};

}  // namespace Quest

}  // namespace Ivra::Http
