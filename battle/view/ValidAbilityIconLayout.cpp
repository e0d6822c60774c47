/*
 * Fills a fixed row of icons, from the left, with the anti-gimmick abilities among those it is
 * given. Each layout first empties the icons of the one before, so the same card can be laid out
 * again as the letter row changes.
 */
#include "battle/view/ValidAbilityIconLayout.h"

#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void ValidAbilityIconLayout::ResetValidIcon() {
    for (Engine::Image* icon : abilityIcon_) {
        icon->SetSprite(nullptr);
        icon->gameObject->SetActive(false);
    }
}

void ValidAbilityIconLayout::Layout(const Common::AbilityAffects& affects) {
    gameObject->SetActive(true);
    ResetValidIcon();
    // All abilities count here, also those that get no icon below.
    const bool isRoomy = affects.size() < 3;
    const float size = isRoomy ? 40 : 32;
    size_t next = 0;
    for (const auto& affect : affects) {
        if (!Common::AbilityTypeExtension::IsAntiGimmickType(affect->type) || next == abilityIcon_.size()) continue;
        Engine::Image* icon = abilityIcon_[next];
        icon->gameObject->SetActive(true);
        icon->transform->SetSizeDelta({size, size});
        // With up to two abilities x is -40, then 0; from three on it is -44, -12, 20, 52.
        icon->transform->SetAnchoredPosition({(isRoomy ? -40 : -44) + size * static_cast<float>(next), 0});
        // A type of value 12 gives 1200, or 1201 if it is super.
        const int32_t number = static_cast<int32_t>(affect->type) * 100 + affect->IsSuperAntiGimmick();
        Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetAbilityIconPath(std::to_string(number)), icon);
        ++next;
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::ValidAbilityIconLayout)
