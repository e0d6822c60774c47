#pragma once

#include <cstdint>

namespace Ivra::Server::Define {

// The numbers that the game server and the client agree on, for the fields of answers and master rows.
struct Game {
    // What a reward, prize or exchanged item is (`type`).
    static constexpr int32_t PRIZE_TYPE_CHARACTER = 1, PRIZE_TYPE_ITEM = 2, PRIZE_TYPE_CP = 3, PRIZE_TYPE_PRIZEPACK = 4,
                             PRIZE_TYPE_RANDOM = 5, PRIZE_TYPE_AMULET = 6, PRIZE_TYPE_STAMP = 7,
                             PRIZE_TYPE_BATTLEPASS_TICKET = 8, PRIZE_TYPE_EQUIP_ITEM = 9;
    static constexpr int32_t BASEDATA_TYPE_CARD = 1, BASEDATA_TYPE_ITEM = 2;

    // Lotteries: `category`, a cost's `type`, a prize's `play_type`, and the grade of a draw in `effect_types`.
    static constexpr int32_t GACHA_TYPE_NONE = 0, GACHA_TYPE_NORMAL = 1, GACHA_TYPE_RARE = 2, GACHA_TYPE_RING = 3,
                             GACHA_TYPE_SELECT = 4, GACHA_TYPE_TICKET = 5, GACHA_TYPE_ALL_SELECT = 6,
                             GACHA_TYPE_MULTI = 7;
    static constexpr int32_t GACHA_POINT_TYPE_FREE = 1, GACHA_POINT_TYPE_ITEM = 2, GACHA_POINT_TYPE_CP = 3;
    static constexpr int32_t GACHA_CHARAGET_ANIM_SKIP = 0, GACHA_CHARAGET_ANIM_PLAY = 1, GACHA_CHARAGET_ANIM_AFTER = 2,
                             GACHA_CHARAGET_ANIM_EVOLVE = 3;
    static constexpr int32_t GACHA_EFFECT_TYPE_WEAK = 0, GACHA_EFFECT_TYPE_NORMAL = 1, GACHA_EFFECT_TYPE_HEAT = 2,
                             GACHA_EFFECT_TYPE_SUPER_HEAT = 3, GACHA_EFFECT_TYPE_SUPER_SUPER_HEAT = 4;

    // `exchange_shop_type`: what the shop takes is items, or luck.
    static constexpr int32_t EXCHANGE_SHOP_TYPE_DEFAULT = 0, EXCHANGE_SHOP_TYPE_LUCK = 1;

    // The materials of an evolution, and the places where they are found (`type`).
    static constexpr int32_t EVOLVE_MATERIAL_STATE_TYPE_ENOUGH = 0, EVOLVE_MATERIAL_STATE_TYPE_TRY = 1,
                             EVOLVE_MATERIAL_STATE_TYPE_EVOLVE = 2, EVOLVE_MATERIAL_STATE_TYPE_GUIDE = 3;
    static constexpr int32_t EVOLVE_MATERIAL_PLACE_TYPE_NONE = 0, EVOLVE_MATERIAL_PLACE_TYPE_QUEST = 1,
                             EVOLVE_MATERIAL_PLACE_TYPE_CHANGE = 2, EVOLVE_MATERIAL_PLACE_TYPE_LIBRARY = 3,
                             EVOLVE_MATERIAL_PLACE_TYPE_CLOSE = 4;

    // `event_type`
    static constexpr int32_t EVENT_TYPE_TRIAL = 1, EVENT_TYPE_COLLECT_WORD = 2, EVENT_TYPE_TOWER = 3,
                             EVENT_TYPE_ADVENTURE = 4, EVENT_TYPE_INTERVAL = 5, EVENT_TYPE_EXP_QUEST = 6,
                             EVENT_TYPE_MATERIAL_QUEST = 7, EVENT_TYPE_SUDDEN_QUEST = 8, EVENT_TYPE_AMULET_QUEST = 9,
                             EVENT_TYPE_EVENT_TRIAL = 10, EVENT_TYPE_INTRUTION_TRIAL = 11, EVENT_TYPE_STORY = 12;
    static constexpr int32_t TRIAL_LIBRARY_APPEAR_STAGE_ID = 1000004;  // holds the trials that the player reopened
    static constexpr int32_t TRIAL_CYCLE_REWARD_STATUS_UNACQUIRED = 0, TRIAL_CYCLE_REWARD_STATUS_ACQUIRE_NOW = 1,
                             TRIAL_CYCLE_REWARD_STATUS_ACQUIRED = 2;
    static constexpr int32_t WAVE_TYPE_ADVENTURE_BOSS = 4;  // a wave that is left out while the boss hides
    static constexpr int32_t WATER_DEVINATION_QUEST_ID = 531051101;

    // Where a banner hangs (`display_id`), and where it leads (`jump`).
    static constexpr int32_t BANNER_TARGET_MAP_MAP = 1, BANNER_TARGET_MAP_BRING_UP = 2, BANNER_TARGET_MAP_SHOP = 3,
                             BANNER_TARGET_MAP_QUEST = 4, BANNER_TARGET_MAP_MEDAL_EXCHANGE = 5,
                             BANNER_TARGET_MAP_QUEST_SELECT = 6, BANNER_TARGET_MAP_RANKING = 8,
                             BANNER_TARGET_MAP_EVENT_LIST_TOP = 9, BANNER_TARGET_MAP_EVENT_LIST_BODY = 10,
                             BANNER_TARGET_MAP_STORY = 11, BANNER_TARGET_MAP_TOWER_TOP = 12,
                             BANNER_TARGET_MAP_GACHA_ETC = 13, BANNER_TARGET_MAP_CP_SHOP = 14,
                             BANNER_TARGET_MAP_TRIAL_LINEUP = 15, BANNER_TRIAL_LIST_1 = 16, BANNER_TRIAL_LIST_2 = 17,
                             BANNER_TRIAL_LIST_3 = 18, BANNER_TRIAL_LIST_4 = 19;
    static constexpr int32_t BANNER_NEXT_SCENE_NONE = 0, BANNER_NEXT_SCENE_WEB_VIEW = 1, BANNER_NEXT_SCENE_GACHA = 2,
                             BANNER_NEXT_SCENE_SHOP = 3, BANNER_NEXT_SCENE_BRING_UP = 4, BANNER_NEXT_SCENE_SETUP = 5,
                             BANNER_NEXT_SCENE_EVENT = 6, BANNER_NEXT_SCENE_BROWSER = 7, BANNER_NEXT_SCENE_EXCHANGE = 8;

    // `deck_type` of the decks that are suggested for a quest: the usual one, and the one around a trial's card.
    static constexpr int32_t RECOMMEND_DECK_TYPE_DEFAULT = 0, RECOMMEND_DECK_TYPE_TRIAL_LEADER = 1;

    // `panel_progress`: the first board that the player has not completed.
    static constexpr int32_t PANEL_PROGRESS_BEGINNER2_NOT_CLEAR = 1, PANEL_PROGRESS_BEGINNER3_NOT_CLEAR = 2,
                             PANEL_PROGRESS_MASTER_NOT_CLEAR = 3, PANEL_PROGRESS_MASTER_CLEARED = 4;
};

}  // namespace Ivra::Server::Define
