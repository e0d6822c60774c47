#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/reflect/Record.h"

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

}  // namespace Ivra::Http::BattlePass
