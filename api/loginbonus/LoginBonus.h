#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/result/Result.h"
#include "engine/reflect/Record.h"

// The calendar that rewards each day's first visit.

namespace Ivra::Http::LoginBonus {

struct LoginBonusBase {
    std::vector<std::shared_ptr<Result::RewardItem>> items;
    bool is_special{};
    int32_t day{};
    std::string icon;
    RECORD(LoginBonusBase, items, is_special, day, icon)
};

struct LoginBonusInfo {
    int32_t id{};
    std::vector<std::shared_ptr<LoginBonusBase>> bonus_base;
    std::string banner;
    int32_t today{};  // the day that has just been reached
    int32_t tommorow{};
    std::string desc;
    RECORD(LoginBonusInfo, id, bonus_base, banner, today, tommorow, desc)
};

}  // namespace Ivra::Http::LoginBonus
