#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/event/Event.h"
#include "api/quest/QuestInfo.h"
#include "engine/reflect/Record.h"

namespace Ivra::Http::Tower {

// A quest that leads past several floors.
struct TowerSkipBase {
    int32_t quest_id{};
    int32_t jump_from_quest_id{};
    int32_t jump_to_quest_id{};
    int32_t jump_from_floor{};
    int32_t jump_to_floor{};
    RECORD(TowerSkipBase, quest_id, jump_from_quest_id, jump_to_quest_id, jump_from_floor, jump_to_floor)
};

// An event whose quests are floors. No master table holds towers: the answers bring them.
struct TowerBase {
    int32_t id{};
    int32_t tower_term_id{};
    std::string name;
    int32_t chara_id{};
    int32_t opened_term_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    int32_t start_quest_id{};
    int32_t max_floor{};
    int32_t stage_id{};
    std::vector<std::shared_ptr<TowerSkipBase>> skip_list;
    std::shared_ptr<Event::Display> banner_info;
    std::string top_url_id_str;
    RECORD(TowerBase, id, tower_term_id, name, chara_id, opened_term_id, start_ts, end_ts, start_quest_id, max_floor,
           stage_id, skip_list, banner_info, top_url_id_str)
};

// How high the player has climbed.
struct TowerInfo {
    int32_t base_id{};
    int32_t floor{};
    std::string floor_txt;
    int32_t past_max_floor{};
    std::vector<std::shared_ptr<Quest::QuestInfo>> quest_list;
    RECORD(TowerInfo, base_id, floor, floor_txt, past_max_floor, quest_list)
};

}  // namespace Ivra::Http::Tower
