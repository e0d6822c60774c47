/*
 * Turns items and rewards into what the player reads and sees: a count, a name or an image path.
 * Image paths come from ItemUtil. For names, the reward's type decides which table its id is
 * looked up in, so an id means nothing without its type.
 */
#include "data/cards/ItemData.h"

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "data/cards/CardData.h"
#include "data/cards/EquipData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common {

// The limit itself is still shown exactly: with a display_max of 999, 999 gives "999" and 1000
// gives "999+".
std::string ItemData::DisplayHasCount() const {
    return num <= master->display_max ? std::to_string(num) : std::to_string(master->display_max) + "+";
}

std::string ItemData::ImagePath() const { return Util::ItemUtil::GetItemImagePath(this); }

std::string RewardNameFinder::GetIconName(const RewardData& reward) const {
    return Util::ItemUtil::GetRewardImagePath(reward.item_id, reward.item_type);
}

std::string RewardNameFinder::GetItemName(const RewardData& reward) const {
    using Kind = Server::Define::Game;
    Util::IDataRepository& store = StoreOr(_repository);
    switch (reward.item_type) {
        case Kind::PRIZE_TYPE_CHARACTER: {
            const auto card = Expect(store.GetCardDataByBaseId(reward.item_id), "cards", reward.item_id);
            return card && card->master() ? card->master()->name : "";
        }
        case Kind::PRIZE_TYPE_AMULET:
            return "";
        // All stamps share one text, whatever their id.
        case Kind::PRIZE_TYPE_STAMP:
            return ZLKIT::Text::Manager::GetText("common_stamp_item_name");
        case Kind::PRIZE_TYPE_EQUIP_ITEM: {
            const auto equipment = Expect(store.GetEquipItemData(reward.item_id), "equip_items", reward.item_id);
            return equipment ? equipment->master->equip_item_name : "";
        }
        // Types without a case of their own are taken for items, so a new type with its own table
        // needs a case above.
        default: {
            const auto item = Expect(store.GetItemData(reward.item_id), "items", reward.item_id);
            return item ? item->master->item_name : "";
        }
    }
}

}  // namespace Ivra::Scenes::Common
