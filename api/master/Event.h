#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// The rows of everything that runs for a while. Times are milliseconds since 1970 in UTC.

namespace Ivra::Http {

namespace Event {

// An event of any kind. Most fields are about trials, limited quests built on one featured card.
struct EventBase {
    int32_t event_id{};
    std::string event_name;
    int32_t event_type{};
    int32_t trial_rarity{};
    int32_t library_point{};
    int32_t card_id{};
    std::vector<int32_t> ref_card_ids;
    std::string popup_image;
    std::string banner_image;
    std::string caption;
    std::string story_url;
    std::string balloon;
    int64_t display_start_ts{};
    int64_t display_end_ts{};
    int32_t key_short{};
    int32_t key_short_num{};
    int32_t key_short_open_sec{};
    int32_t key_long{};
    int32_t key_long_num{};
    int32_t key_long_open_sec{};
    int64_t attention_start_ts{};
    int64_t attention_end_ts{};
    int32_t attention_priority{};
    bool luck_max{};
    RECORD(EventBase, event_id, event_name, event_type, trial_rarity, library_point, card_id, ref_card_ids, popup_image,
           banner_image, caption, story_url, balloon, display_start_ts, display_end_ts, key_short, key_short_num,
           key_short_open_sec, key_long, key_long_num, key_long_open_sec, attention_start_ts, attention_end_ts,
           attention_priority, luck_max)
};

}  // namespace Event

namespace Adventure {

// An event with a map of its own and a boss that does not always show itself.
struct AdventureBase {
    int32_t event_id{};
    std::string name;
    std::string sub_name;
    int32_t opened_term_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    int32_t dist_term_id{};
    int64_t dist_start_ts{};
    int64_t dist_end_ts{};
    int32_t chara_id{};
    std::vector<int32_t> boss_enemy_ids;
    bool is_ranking{};
    int32_t map_id{};
    std::string top_url_id_str;
    std::string bgm_name;
    RECORD(AdventureBase, event_id, name, sub_name, opened_term_id, start_ts, end_ts, dist_term_id, dist_start_ts,
           dist_end_ts, chara_id, boss_enemy_ids, is_ranking, map_id, top_url_id_str, bgm_name)
};

// Whether the rare boss is about in a quest: before and after the adventure is cleared, without and with a boost.
struct AdventureBossRateBase {
    int32_t event_id{};
    int32_t quest_id{};
    bool uncleared_boss_appear{};
    bool cleared_boss_appear{};
    bool uncleared_boss_appear_boosted{};
    bool cleared_boss_appear_boosted{};
    RECORD(AdventureBossRateBase, event_id, quest_id, uncleared_boss_appear, cleared_boss_appear,
           uncleared_boss_appear_boosted, cleared_boss_appear_boosted)
};

}  // namespace Adventure

namespace CollectWord {

// The missions in force during one period of a word collection. A bound of 0 is none.
struct CollectWordMissionTermBase {
    int32_t uniq_id{};
    int32_t event_id{};
    int32_t mission_set_id{};
    int32_t term_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(CollectWordMissionTermBase, uniq_id, event_id, mission_set_id, term_id, start_ts, end_ts)
};

// Which quests can drop the event's key item: those whose stamina cost lies between the two numbers.
struct CollectWordKeyDropBase {
    int32_t event_id{};
    int32_t min_stamina{};
    int32_t max_stamina{};
    bool owner_drop{};
    bool guest_drop{};
    RECORD(CollectWordKeyDropBase, event_id, min_stamina, max_stamina, owner_drop, guest_drop)
};

// An event that rewards the words, letters and elements used in battle.
struct CollectWordBase {
    int32_t id{};
    std::string name;
    int32_t opened_term_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    int32_t dist_term_id{};
    int64_t dist_start_ts{};
    int64_t dist_end_ts{};
    int32_t chara_id{};
    int32_t page_id{};
    int32_t key_item_id{};
    bool is_ranking{};
    std::vector<CollectWordMissionTermBase> mission_terms;
    std::string top_url_id_str;
    std::vector<CollectWordKeyDropBase> key_drops;
    RECORD(CollectWordBase, id, name, opened_term_id, start_ts, end_ts, dist_term_id, dist_start_ts, dist_end_ts,
           chara_id, page_id, key_item_id, is_ranking, mission_terms, top_url_id_str, key_drops)
};

// What counts in a word collection. `effect` holds the mission's word, letter or number as text.
struct CollectWordMissionBase {
    int32_t id{};
    int32_t set_id{};
    int32_t mission_type{};
    std::string effect;
    std::string effect_sub;
    int32_t point{};
    int32_t num_max{};
    RECORD(CollectWordMissionBase, id, set_id, mission_type, effect, effect_sub, point, num_max)
};

}  // namespace CollectWord

namespace Homework {

// A class of missions that the player can hide in the mission list.
struct HomeworkFilterBase {
    int32_t type{};
    std::string name;
    RECORD(HomeworkFilterBase, type, name)
};

}  // namespace Homework

}  // namespace Ivra::Http
