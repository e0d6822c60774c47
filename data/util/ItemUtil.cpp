/*
 * Turns ids, types and rarities into the names of images, models and voice files, and handles a
 * few small questions about items. Some names are put together from the number alone, others need
 * a record from the store. Where a needed record is unknown, the result is either an empty string
 * or a default name, depending on the method. SubtractApItem is the one method here that changes
 * stored data.
 */
#include "data/util/ItemUtil.h"

#include <algorithm>
#include <array>

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "api/quest/QuestInfo.h"
#include "api/result/Result.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/EquipData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"

namespace Ivra::Util {

using Engine::Format;

namespace {

constexpr int32_t kKotonomi = 4;  // an item's type

using Kind = Server::Define::Game;

// The rarity is the index into the table. Negative values and those past its end give `otherwise`,
// so a table of seven entries covers rarities 0 to 6.
template <size_t N>
int32_t ByRarity(const std::array<int32_t, N>& table, int32_t rarity, int32_t otherwise) {
    return rarity >= 0 && static_cast<size_t>(rarity) < N ? table[rarity] : otherwise;
}

}  // namespace

std::string ItemUtil::GetGachaCategoryImagePath(int32_t categoryId) {
    // The number is padded with zeros to three digits: category 7 gives gacha_info_obi_007.png.
    return Format("gacha_info_obi_{0:000}.png", {categoryId});
}

std::string ItemUtil::GetRig2DModelPath(int32_t cardBaseId) {
    return Format("model_{0}", {cardBaseId}) + Scenes::Common::TemplateExtension;
}

std::string ItemUtil::GetElementIconPath(int32_t element) { return Format("spr_icon_elemental_{0:00}.png", {element}); }

std::string ItemUtil::GetAbilityIconPath(const std::string& ability) { return "spr_icon_ability" + ability + ".png"; }

std::string ItemUtil::GetRarityIconPath(int32_t rarity) { return Format("spr_icon_rality{0:00}_l.png", {rarity}); }

std::string ItemUtil::GetKanaRarityIconPath(int32_t rarity) { return Format("kana_rarity_{0:0}", {rarity}); }

std::string ItemUtil::GetBuffIconPath(int32_t buffType, int32_t isBuff, int32_t buffLevel) {
    // Three numbers of two digits follow each other without a separator: 3, 1 and 2 give
    // spr_icon_buff030102.png.
    return Format("spr_icon_buff{0:00}{1:00}{2:00}.png", {buffType, isBuff, buffLevel});
}

std::string ItemUtil::GetRaceIconPath(int32_t species, IconSize size) {
    return Format("spr_icon_race{0:00}_{1}.png", {species, size == IconSize::SMALL ? "s" : "l"});
}

std::string ItemUtil::GetHPIconPath(IconSize size) {
    return size == IconSize::LARGE ? "spr_icon_hp_l.png" : "spr_icon_hp_s.png";
}

std::string ItemUtil::GetBarrierIconPath(BarrierType type) {
    // Protection shares the picture of Combo; any other type gets the one for words.
    const bool isCombo = type == BarrierType::Combo || type == BarrierType::Protection;
    return isCombo ? "spr_btl_condition_icon_barrier_combo.png" : "spr_btl_condition_icon_barrier_word.png";
}

std::string ItemUtil::GetLbIconTypePath(LBIconType type) {
    switch (type) {
        case LBIconType::NORMAL:
            return "spr_icon_lb.png";
        case LBIconType::ITEM:
            return "item_icon_lb_000_01.png";
        case LBIconType::RESET:
            return "item_icon_lb_reset_000_01.png";
    }
    // Reached only by a value outside the cases above.
    return "";
}

std::string ItemUtil::GetItemImagePath(int32_t itemBaseId) {
    // The temporary shared pointer lives until the end of the whole expression, so the raw pointer
    // stays valid during the call. An unknown item arrives as null and gives an empty string.
    return GetItemImagePath(Context::data().GetItemData(itemBaseId).get());
}

std::string ItemUtil::GetItemImagePath(const Scenes::Common::ItemData* item) {
    return item && item->master ? item->master->item_img + "_01.png" : "";
}

std::string ItemUtil::GetCharaIconPath(int32_t cardBaseId) {
    // The card is looked up only to see that it exists; the name itself is made from the id,
    // padded to seven digits.
    return Context::data().GetCardBase(cardBaseId) ? Format("icon_s_{0:0000000}.png", {cardBaseId}) : "";
}

std::string ItemUtil::GetVoicePath(int32_t baseId) {
    const auto card = Context::data().GetCardBase(baseId);
    // Cards with the same voice_id share one file. For an unknown card its own id stands in.
    return Format("cv_{0}.acb", {card ? card->voice_id : baseId});
}

std::string ItemUtil::GetSkillIconPath(const Scenes::Common::SkillData* skill) {
    // No skill and a skill without an icon name both end at spr_icon_skill0000.png.
    const std::string name = skill ? skill->IconName() : "";
    return "spr_icon_skill" + (name.empty() ? "0000" : name) + ".png";
}

std::string ItemUtil::GetZavuveriIconPath(int32_t rarity, IconSize size) {
    // Rarities 1 and 2 share a picture, and unknown ones get picture 0. Rarity 4 in LARGE reads 3
    // from the table and gives spr_icon_zavuveri_003_01.png.
    return Format("spr_icon_zavuveri_{0:000}_{1:00}.png",
                  {ByRarity(std::array{0, 1, 1, 2, 3, 4, 5}, rarity, 0), size == IconSize::LARGE ? 1 : 0});
}

std::string ItemUtil::GetDropIconPath(int32_t rarity, IconSize size) {
    // Here 0 is a real picture, for rarities 1 and 2, so -1 marks a rarity outside the table and
    // leads to an empty string. Rarities 5 and 6 share picture 3.
    const int32_t picture = ByRarity(std::array{4, 0, 0, 1, 2, 3, 3}, rarity, -1);
    return picture < 0 ? "" : Format("item_icon_drop_{0:000}_{1:00}.png", {picture, size == IconSize::LARGE ? 1 : 0});
}

std::string ItemUtil::GetAmuletIconPath(int32_t rarity) {
    // The table ends at 4, so rarity 5 falls back to picture 0.
    return Format("amulet_icon_{0:000}_01.png", {ByRarity(std::array{0, 1, 2, 3, 4}, rarity, 0)});
}

std::string ItemUtil::GetRewardImagePath(int32_t itemId, int32_t itemType) {
    switch (itemType) {
        case Kind::PRIZE_TYPE_CHARACTER:
            return GetCharaIconPath(itemId);
        case Kind::PRIZE_TYPE_ITEM:
        case Kind::PRIZE_TYPE_CP:
            return GetItemImagePath(itemId);
        case Kind::PRIZE_TYPE_AMULET: {
            // An amulet's picture depends on its rarity, so its record is needed; a stamp's name
            // below comes straight from the id.
            const auto amulet = Context::data().GetAmuletData(itemId);
            return amulet ? GetAmuletIconPath(amulet->master->rarity) : "";
        }
        case Kind::PRIZE_TYPE_STAMP:
            return Format("spr_stamp_{0}.png", {itemId});
        case Kind::PRIZE_TYPE_EQUIP_ITEM:
            return Scenes::Common::EquipUtil::GetEquipIconPath(itemId);
        default:
            return "";
    }
}

std::string ItemUtil::GetIconUIName(int32_t displayType) {
    constexpr int32_t DISPLAY_TYPE_Z = 8;
    return displayType == DISPLAY_TYPE_Z ? "Prefabs/_Common/UI/chara_icon_z" : "Prefabs/_Common/UI/chara_icon";
}

int32_t ItemUtil::GetItemPossessionNum(int32_t itemDef) {
    // Without a record the player counts as having none.
    const auto item = Context::data().GetUserItem(itemDef);
    return item ? item->num : 0;
}

bool ItemUtil::IsRewardItemZavuveri(const Http::Result::RewardItem* reward) {
    const auto item = reward ? Context::data().GetItemData(reward->item_id) : nullptr;
    return item && item->master->item_type == kKotonomi;
}

void ItemUtil::SubtractApItem(int32_t questId) {
    // A trial has records of its own of its quests.
    const auto& battle = Context::data().selectedBattleData;
    // The selected battle's quest goes first if it has the id asked for; otherwise the store's
    // quest is used.
    const bool isSelected = battle && battle->questData && battle->questData->master->quest_id == questId;
    const auto quest = isSelected ? battle->questData : Context::data().GetQuestData(questId);
    // An ap_item_id below 1 means that no item is to be paid, and an unknown quest changes
    // nothing.
    if (!quest || quest->master->ap_item_id < 1) return;
    // The individual price replaces the master's even when it is 0.
    const int32_t price = quest->individual ? quest->individual->ap : quest->master->ap;
    // Lowers the number in the player's record itself, so GetItemPossessionNum sees it at once: 5
    // at a price of 2 leaves 3. If he has no record of the item, nothing happens.
    if (const auto item = Context::data().GetUserItem(quest->master->ap_item_id)) item->num -= price;
}

std::shared_ptr<Http::Result::RewardItem> ItemUtil::Convert(const Http::Item::Reward& reward) {
    // Only type, id and number are carried over; other fields keep the values that a new
    // RewardItem starts with.
    auto converted = std::make_shared<Http::Result::RewardItem>();
    converted->type = reward.item_type;
    converted->item_id = reward.item_id;
    converted->num = reward.num;
    return converted;
}

}  // namespace Ivra::Util
