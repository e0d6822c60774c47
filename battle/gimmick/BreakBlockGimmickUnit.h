#pragma once

#include <vector>

#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/party/HpBarImageController.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// A block that words wear down, with a bar of what is left of it.
class BreakBlockGimmickUnit : public WordGimmickUnit {
public:
    void SetStrength(int32_t strength);
    void SetHpBar(int32_t strength) { hpBar->SetHp(static_cast<float>(strength)); }
    // `withImage`: abilities helped.
    Engine::Routine PlayStrengthDown(int32_t damage, bool withImage, bool isBroken);
    // How many buffs the enemies have of it.
    void SetBuffValue(int32_t value);

protected:
    Engine::Ref<Engine::Animator> damageAnimator;
    Engine::Ref<Engine::Text> damageTxt;
    Engine::Ref<Engine::SceneObject> damageImg;
    Engine::Ref<HpBarImageController> hpBar;
    std::vector<Engine::Ref<Engine::SceneObject>> buffIcons;

public:
    DERIVED_RECORD(BreakBlockGimmickUnit, WordGimmickUnit, damageAnimator, damageTxt, damageImg, hpBar, buffIcons)
};

// Known to the flow, which heals the enemies for each that stands.
class HealBlockGimmickUnit : public BreakBlockGimmickUnit {
public:
    DERIVED_RECORD(HealBlockGimmickUnit, BreakBlockGimmickUnit)
};

}  // namespace Ivra::Scenes::Battle
