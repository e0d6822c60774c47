/*
 * Converts the luck steps of ability and skill master rows, which keep one row list per rarity,
 * into the common LuckBoostData form.
 */
#include "data/cards/LuckBoostData.h"

#include "api/master/Ability.h"
#include "api/master/Skill.h"

namespace Ivra::Scenes::Common {
namespace {

// A list for each rarity that has steps.
template <class Master>
std::vector<LuckBoostList> CreateDatas(const Master& master) {
    std::vector<LuckBoostList> datas;
    int32_t rarity = 3;
    for (const auto* rows : {&master.rarity3, &master.rarity4, &master.rarity5, &master.rarity6}) {
        if (!rows->empty()) {
            LuckBoostList& list = datas.emplace_back(rarity);
            for (const auto& row : *rows) list.elements.push_back({row.luck_lv, row.value});
        }
        // Counts on past empty lists too, so that each list keeps its true rarity. With steps for
        // 4 and 6 alone, datas holds two lists, so its index is not the rarity.
        ++rarity;
    }
    return datas;
}

}  // namespace

AbilityLuckBoostData::AbilityLuckBoostData(const Http::Battle::AbilityOptionBase& master)
    : LuckBoostData{master.boost_id, CreateDatas(master)} {}

SkillLuckBoostData::SkillLuckBoostData(const Http::Battle::SkillOptionBase& master)
    : LuckBoostData{master.boost_id, CreateDatas(master)} {}

}  // namespace Ivra::Scenes::Common
