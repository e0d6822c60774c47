/*
 * Derives what is shown for a piece of equipment from its master row: picture names, linked skill
 * or ability, and effect text. The picture names are built in EquipUtil, and EquipData passes it
 * the ids of its row. Skills and abilities are looked up in the store on each call, so nothing is
 * cached here.
 */
#include "data/cards/EquipData.h"

#include "data/cards/AbilityData.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"

namespace Ivra::Scenes::Common {

std::string EquipUtil::GetEquipImagePath(int32_t itemBaseId) {
    return Engine::Format("img_equip{0:000000}.png", {itemBaseId});
}

std::string EquipUtil::GetEquipIconPath(int32_t itemBaseId) {
    return Engine::Format("spr_icon_equip{0:000000}.png", {itemBaseId});
}

std::string EquipUtil::GetTypeIconPath(int32_t typeId) {
    return Engine::Format("spr_icon_equip_type{0:00}.png", {typeId});
}

std::string EquipData::GetEquipImagePath() const { return EquipUtil::GetEquipImagePath(master->equip_item_id); }

std::string EquipData::GetEquipIconPath() const { return EquipUtil::GetEquipIconPath(master->equip_item_id); }

std::string EquipData::GetTypeIconPath() const { return EquipUtil::GetTypeIconPath(master->equip_item_type); }

std::vector<std::string> EquipData::GetUseAssetPathList() const {
    return {GetEquipImagePath(), GetEquipIconPath(), GetTypeIconPath()};
}

// Ids below 1 mean that the row links no skill, so the store is not asked.
std::shared_ptr<const SkillData> EquipData::GetSkillData() const {
    if (master->skill_id < 1) return nullptr;
    return Expect(StoreOr(nullptr).GetSkillData(master->skill_id), "skills", master->skill_id);
}

std::shared_ptr<AbilityData> EquipData::GetAbilityData() const {
    return master->ability_id < 1 ? nullptr : AbilityOf(StoreOr(nullptr), master->ability_id);
}

// Unlike GetAbilityData, no id gives a fresh empty ability here, so "no condition" does not show
// up as nullptr.
std::shared_ptr<AbilityData> EquipData::GetConditionData() const {
    if (master->condition_ability_id < 1) return std::make_shared<AbilityData>();
    return AbilityOf(StoreOr(nullptr), master->condition_ability_id);
}

// An ability takes precedence: the skill is looked up when there is no ability, and without either
// the text is empty.
std::string EquipData::GetEffectText() const {
    if (const auto ability = GetAbilityData()) return ability->text;
    const auto skill = GetSkillData();
    return skill ? skill->text : "";
}

}  // namespace Ivra::Scenes::Common
