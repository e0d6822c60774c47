#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

namespace Ivra::Http {

namespace Item {

struct ItemBase {
    int32_t item_id{};
    int32_t item_type{};  // 4 is a lottery ticket that waits in the present box
    std::string item_name;
    std::string item_img;
    std::string item_desc;
    int32_t display_max{};
    int32_t inventory_max{};  // below 0: no limit
    RECORD(ItemBase, item_id, item_type, item_name, item_img, item_desc, display_max, inventory_max)
};

// What many answers and tables give the player. `item_type` is a PRIZE_TYPE of api/base/Game.h, another thing than that
// of ItemBase.
struct Reward {
    int32_t item_type{};
    int32_t item_id{};
    int32_t num{};
    RECORD(Reward, item_type, item_id, num)
};

}  // namespace Item

namespace LimitBonusItemGroup {

// Which limit-bonus item serves which character.
struct LimitBonusItemGroupBase {
    int32_t limit_bonus_item_id{};
    int32_t evolve_card_base_id{};
    RECORD(LimitBonusItemGroupBase, limit_bonus_item_id, evolve_card_base_id)
};

}  // namespace LimitBonusItemGroup

namespace Amulet {

// Worn by one card, which has its ability then.
struct AmuletBase {
    int32_t amulet_id{};
    int32_t amulet_group_id{};
    int32_t rarity{};
    int32_t level{};
    int32_t ability_id{};
    RECORD(AmuletBase, amulet_id, amulet_group_id, rarity, level, ability_id)
};

}  // namespace Amulet

namespace EquipItem {

// Carried by a deck; used in battle once the party has gathered its energy.
struct EquipItemBase {
    int32_t equip_item_id{};
    int32_t ability_id{};
    int32_t condition_ability_id{};
    int32_t skill_id{};
    int32_t equip_item_type{};
    int32_t energy{};
    std::string equip_item_name;
    RECORD(EquipItemBase, equip_item_id, ability_id, condition_ability_id, skill_id, equip_item_type, energy,
           equip_item_name)
};

}  // namespace EquipItem

}  // namespace Ivra::Http
