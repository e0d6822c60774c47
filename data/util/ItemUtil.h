#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Ivra::Http::Item {
struct Reward;
}
namespace Ivra::Http::Result {
struct RewardItem;
}
namespace Ivra::Scenes::Common {
struct ItemData;
class SkillData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Util {

// The names of the picture, sound and model files of things, and the player's counts of items. A name is empty when the
// data store doesn't know the thing.
class ItemUtil {
public:
    enum class IconSize { SMALL, MIDDLE, LARGE };
    enum class BarrierType { Condition, Combo, Protection };
    enum class LBIconType { NORMAL, ITEM, RESET };

    static std::string GetGachaCategoryImagePath(int32_t categoryId);
    static std::string GetRig2DModelPath(int32_t cardBaseId);
    static std::string GetElementIconPath(int32_t element);
    static std::string GetAbilityIconPath(const std::string& ability);
    static std::string GetRarityIconPath(int32_t rarity);
    static std::string GetKanaRarityIconPath(int32_t rarity);
    static std::string GetBuffIconPath(int32_t buffType, int32_t isBuff, int32_t buffLevel);
    static std::string GetRaceIconPath(int32_t species, IconSize size);
    static std::string GetHPIconPath(IconSize size);
    static std::string GetBarrierIconPath(BarrierType type);
    static std::string GetLbIconTypePath(LBIconType type);
    static std::string GetWeakIconPath() { return "spr_btl_condition_icon_weak.png"; }
    static std::string GetLukIconPath() { return "spr_icon_luk_s.png"; }
    static std::string GetATKIconPath() { return "spr_icon_atk.png"; }
    static std::string GetLbIconPath() { return "spr_icon_lb_s.png"; }
    static std::string GetShopIconPath() { return "shop_icon_0000.png"; }

    static std::string GetItemImagePath(int32_t itemBaseId);
    static std::string GetItemImagePath(const Scenes::Common::ItemData* item);
    static std::string GetCharaIconPath(int32_t cardBaseId);
    static std::string GetVoicePath(int32_t baseId);
    static std::string GetSkillIconPath(const Scenes::Common::SkillData* skill);
    static std::string GetZavuveriIconPath(int32_t rarity, IconSize size);
    static std::string GetDropIconPath(int32_t rarity, IconSize size);
    static std::string GetAmuletIconPath(int32_t rarity);
    // By the kind of reward: a card, an item, an amulet or a stamp.
    static std::string GetRewardImagePath(int32_t itemId, int32_t itemType);
    // The view template of a card's icon; `displayType` is a CharaIconView::DisplayType.
    static std::string GetIconUIName(int32_t displayType);

    static int32_t GetItemPossessionNum(int32_t itemDef);
    static bool IsRewardItemZavuveri(const Http::Result::RewardItem* reward);
    // Takes what a quest costs from the player's items ahead of the server's next answer.
    static void SubtractApItem(int32_t questId);
    static std::shared_ptr<Http::Result::RewardItem> Convert(const Http::Item::Reward& reward);
};

}  // namespace Ivra::Util
