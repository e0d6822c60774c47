#pragma once

#include "api/event/Event.h"
#include "api/quest/QuestInfo.h"

// How far the player has come on the maps. The data store keeps these very records.

namespace Ivra::Http::Quest {

struct Area {
    int32_t map_id{};  // 0: not to be kept
    int32_t area_id{};
    int32_t level{};       // how far it has grown on the map
    int32_t difficulty{};  // the highest one that is open
    int32_t clear{};       // the highest one that is cleared
    RECORD(Area, map_id, area_id, level, difficulty, clear)
};

struct Stage {
    int32_t map_id{};
    int32_t stage_id{};
    int32_t area_id{};
    int32_t difficulty{};
    int32_t level{};
    bool beginner_cleared{};
    std::vector<std::shared_ptr<QuestInfo>> quest_list;
    std::vector<std::shared_ptr<Event::EventInfo>> event_list;
    bool is_open{};
    bool force_open{};  // open whatever `is_open` says
    std::string balloon;
    RECORD(Stage, map_id, stage_id, area_id, difficulty, level, beginner_cleared, quest_list, event_list, is_open,
           force_open, balloon)
};

}  // namespace Ivra::Http::Quest
