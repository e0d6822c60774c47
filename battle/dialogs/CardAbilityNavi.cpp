#include "battle/dialogs/CardAbilityNavi.h"

#include <algorithm>

#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityType;
using Common::AbilityTypeExtension;
using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

// An ability that a draw sets off is at work.
bool IsTriggered(const Common::CharaData& chara, const AbilityAffect& affect) {
    const auto flag = chara.enableAbilityFlagDictionary.find(affect.id);
    return affect.type == AbilityType::DrawTriggerEnhanceSkill && flag != chara.enableAbilityFlagDictionary.end() &&
           flag->second;
}

}  // namespace

bool CardAbilityNavi::HasChange(const Chara& chara) const {
    return chara != dispChara || (chara && chara->additionalAbility.HasAbility() != isAddedAbility);
}

void CardAbilityNavi::SetCondition(const Chara& chara) {
    if (!HasChange(chara)) return;
    dispChara = chara;
    isAddedAbility = chara && chara->additionalAbility.HasAbility();
    for (Engine::SceneObject* icon : icons_) Engine::SceneObject::Destroy(icon);
    icons_.clear();
    if (!chara) return;

    const Common::AbilityDatas abilities = chara->GetReleasedAbilities(Common::GetAbilityFlags::None);
    ShowIcons(abilities);
    const bool hasTrigger = std::ranges::any_of(abilities, [&chara](const auto& ability) {
        return std::ranges::any_of(ability->AllAffect,
                                   [&chara](const auto& affect) { return affect && IsTriggered(*chara, *affect); });
    });
    lines_ = 0;
    for (const AbilityTexts& line : texts) line.root->SetActive(false);
    for (const auto& ability : abilities) {
        for (size_t i = 0; i < ability->AllAffect.size(); ++i) {
            const auto& affect = ability->AllAffect[i];
            if (affect && AbilityTypeExtension::IsCountDispIcon(affect->type)) {
                AddLine(ChangeText(*chara, *ability),
                        ItemUtil::GetAbilityIconPath(ability->IconName(i, false, hasTrigger)));
            }
        }
    }
    if (isAddedAbility)
        AddLine(ZLKIT::Text::Manager::GetText("battle_ability_navi_additional_ability"), AdditionalAbilityIconName);
    separator->SetActive(lines_ > 0);
}

void CardAbilityNavi::ShowIcons(const Common::AbilityDatas& abilities) {
    std::set<std::string> shown;
    for (const IconData& data : GetIconDataList(abilities)) {
        if (!iconPrefab || !shown.insert(data.iconPath).second) continue;
        Engine::SceneObject* icon = iconPrefab->Instantiate(gridRoot);
        ImageResourceManager::LoadFromAB(data.iconPath, icon->GetComponent<Engine::Image>());
        icons_.push_back(icon);
    }
}

std::vector<CardAbilityNavi::IconData> CardAbilityNavi::GetIconDataList(const Common::AbilityDatas& abilities) {
    std::vector<IconData> icons;
    for (const auto& ability : abilities) {
        for (size_t i = 0; i < ability->AllAffect.size(); ++i) {
            const auto& affect = ability->AllAffect[i];
            if (!affect || AbilityTypeExtension::IsNoIcon(affect->type) ||
                AbilityTypeExtension::IsCountDispIcon(affect->type) || affect->type == AbilityType::ModeShift) {
                continue;
            }
            const std::string path = ItemUtil::GetAbilityIconPath(ability->IconName(i));
            if (!path.empty()) icons.push_back({affect, path});
        }
    }
    return CheckWithoutDuplicationAntiGimmick(icons);
}

std::vector<CardAbilityNavi::IconData> CardAbilityNavi::CheckWithoutDuplicationAntiGimmick(
    const std::vector<IconData>& icons) {
    std::vector<AbilityType> types;
    for (const IconData& icon : icons) {
        if (std::ranges::find(types, icon.abilityAffect->type) == types.end())
            types.push_back(icon.abilityAffect->type);
    }
    std::vector<IconData> kept;
    for (const AbilityType type : types) {
        std::vector<IconData> group;
        std::ranges::copy_if(icons, std::back_inserter(group),
                             [type](const IconData& icon) { return icon.abilityAffect->type == type; });
        if (AbilityTypeExtension::IsAntiGimmickType(type) && group.size() > 1) {
            const auto strongest = std::ranges::find_if(
                group, [](const IconData& icon) { return icon.abilityAffect->IsSuperAntiGimmick(); });
            group = {strongest == group.end() ? group.front() : *strongest};
        }
        kept.insert(kept.end(), group.begin(), group.end());
    }
    return kept;
}

std::string CardAbilityNavi::ChangeText(const Common::CharaData& chara, const Common::AbilityData& ability) {
    constexpr int32_t kImpureUses = 3;
    const auto count = [](int32_t now, int32_t most) {
        return most < 1 ? std::to_string(now) : std::to_string(now) + "/" + std::to_string(most);
    };
    std::string text;
    for (const auto& affect : ability.AllAffect) {
        if (!affect) continue;
        if (affect->type == AbilityType::TableComboFever) text = count(chara.ComboCount, affect->conditionCombo);
        if (affect->type == AbilityType::FuryBoost) {
            const int32_t most = affect->conditionNum;
            text = count(most < 1 ? chara.damageCount : std::min(chara.damageCount, most), most);
        }
        if (affect->type == AbilityType::Inpure)
            text = count(std::min(chara.inpureSkillCount, kImpureUses), kImpureUses);
        if (affect->type == AbilityType::DrawTriggerEnhanceSkill) {
            text = IsTriggered(chara, *affect) ? "発動中" : "未発動";
        }
    }
    return text;
}

void CardAbilityNavi::AddLine(const std::string& text, const std::string& iconPath) {
    if (lines_ == texts.size()) return;
    const AbilityTexts& line = texts[lines_++];
    line.root->SetActive(true);
    line.names->SetText(text);
    line.icon->gameObject->SetActive(!iconPath.empty());
    if (!iconPath.empty()) ImageResourceManager::LoadFromAB(iconPath, line.icon);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardAbilityNavi)
