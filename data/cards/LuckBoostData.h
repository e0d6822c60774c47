#pragma once

#include <cstdint>
#include <vector>

namespace Ivra::Http::Battle {
struct AbilityOptionBase;
struct SkillOptionBase;
}  // namespace Ivra::Http::Battle

namespace Ivra::Scenes::Common {

// From this luck level on the value holds, in percent.
struct LuckBoostElement {
    int32_t lv;
    int32_t value;
};

// The steps of one rarity.
struct LuckBoostList {
    int32_t rarity;  // 3 to 6: lower ones have no steps
    std::vector<LuckBoostElement> elements;
};

// How a card's luck strengthens one effect, by the card's rarity. CharaLuck looks the values up.
struct LuckBoostData {
    int32_t id = 0;  // below 1: luck changes nothing
    std::vector<LuckBoostList> datas;
};

// The table of an ability's effect.
struct AbilityLuckBoostData : LuckBoostData {
    AbilityLuckBoostData() = default;
    explicit AbilityLuckBoostData(const Http::Battle::AbilityOptionBase& master);
};

// The table of a skill's effect.
struct SkillLuckBoostData : LuckBoostData {
    SkillLuckBoostData() = default;
    explicit SkillLuckBoostData(const Http::Battle::SkillOptionBase& master);
};

}  // namespace Ivra::Scenes::Common
