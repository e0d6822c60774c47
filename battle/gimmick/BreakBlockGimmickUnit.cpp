/*
 * Shows a block's remaining strength, which is held in Duration, as a bar. PlayStrengthDown draws
 * the bar from Duration and not from its damage argument, so Duration has to be lowered before the
 * call.
 */
#include "battle/gimmick/BreakBlockGimmickUnit.h"

#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void BreakBlockGimmickUnit::SetStrength(int32_t strength) {
    Duration = strength;
    hpBar->MaxHp = static_cast<float>(strength);
    SetHpBar(strength);
}

Engine::Routine BreakBlockGimmickUnit::PlayStrengthDown(int32_t damage, bool withImage, bool isBroken) {
    damageTxt->SetText(std::to_string(damage));
    damageImg->SetActive(withImage);
    damageAnimator->SetTrigger("active");
    SetHpBar(Duration);
    // The block may be destroyed while its animation plays, so the image is touched afterwards
    // only through this reference.
    const Engine::Ref<BreakBlockGimmickUnit> self = this;
    co_await PlayToEnd(isBroken ? "out" : "damage");
    if (self) self->damageImg->SetActive(false);
}

// Lights the first `value` icons: 2 of 3 leaves the last dark, and zero or less hides them all.
void BreakBlockGimmickUnit::SetBuffValue(int32_t value) {
    for (size_t i = 0; i < buffIcons.size(); ++i) buffIcons[i]->SetActive(static_cast<int32_t>(i) < value);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BreakBlockGimmickUnit)
REGISTER_COMPONENT(Ivra::Scenes::Battle::HealBlockGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_wall", Ivra::Scenes::Battle::BreakBlockGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_freeze", Ivra::Scenes::Battle::BreakBlockGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_break_defense", Ivra::Scenes::Battle::BreakBlockGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_break_heal", Ivra::Scenes::Battle::HealBlockGimmickUnit)
