#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// A lottery that players draw together.

namespace Ivra::Http::MultiGacha {

// One of the lineups from which a player draws his candidates.
struct MultiGachaLineup {
    int32_t lineup_id{};
    std::string button_image;
    std::string lineup_name;
    RECORD(MultiGachaLineup, lineup_id, button_image, lineup_name)
};

// A draw that was left before its end. `state` 0 and 1: the lineup is still to be chosen; otherwise the candidates
// wait.
struct MultiGachaResumeInfo {
    int32_t gacha_session_id{};
    int32_t state{};
    std::vector<std::shared_ptr<MultiGachaLineup>> lineup_list;
    std::vector<int32_t> candidate_card_base_ids;
    RECORD(MultiGachaResumeInfo, gacha_session_id, state, lineup_list, candidate_card_base_ids)
};

}  // namespace Ivra::Http::MultiGacha
