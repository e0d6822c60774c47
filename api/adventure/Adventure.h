#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/reflect/Record.h"

// The player's state in an adventure, an event with a map of its own and a boss that does not always show itself.

namespace Ivra::Http::Adventure {

// A card that, in the deck, makes the boss show itself more often.
struct CharaUprate {
    int32_t card_base_id{};
    int32_t uprate_permil{};
    RECORD(CharaUprate, card_base_id, uprate_permil)
};

// The same for one of the player's decks as a whole.
struct BossUprate {
    int32_t event_id{};
    int64_t deck_id{};
    int32_t deck_no{};
    int32_t boss_rate_up_permil{};
    int64_t end_ts{};
    RECORD(BossUprate, event_id, deck_id, deck_no, boss_rate_up_permil, end_ts)
};

struct AdventureInfo {
    int32_t base_id{};  // the adventure's event id
    bool is_open{};
    bool is_clear{};
    int32_t defeat_num{};
    int32_t ranking{};
    int32_t enter_stage_id{};  // the stage of the world map that leads to it
    bool guerrilla_is_open{};  // a surprise boost is running
    int32_t guerrilla_uprate{};
    int64_t guerrilla_start_ts{};
    int64_t guerrilla_end_ts{};
    int64_t uprate_chara_start_ts{};
    int64_t uprate_chara_end_ts{};
    std::vector<std::shared_ptr<CharaUprate>> chara_uprate_list;
    std::vector<std::shared_ptr<BossUprate>> deck_uprate_list;
    RECORD(AdventureInfo, base_id, is_open, is_clear, defeat_num, ranking, enter_stage_id, guerrilla_is_open,
           guerrilla_uprate, guerrilla_start_ts, guerrilla_end_ts, uprate_chara_start_ts, uprate_chara_end_ts,
           chara_uprate_list, deck_uprate_list)
};

}  // namespace Ivra::Http::Adventure
