#include "battle/enemy/EnemyUIConditionManager.h"

#include <algorithm>

#include "battle/enemy/EnemyUI.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void EnemyUIConditionManager::Initialize(const std::vector<EnemyUI*>& enemyUIs) {
    enemyUIConditions.clear();
    for (EnemyUI* plate : enemyUIs) enemyUIConditions.push_back(&plate->EnemyUICondition());
}

void EnemyUIConditionManager::OnFrame() {
    const bool isHeld = std::any_of(enemyUIConditions.begin(), enemyUIConditions.end(), [](const auto& condition) {
        return condition && condition->IsPlayingWeakPointAnimation();
    });
    if (isHeld) return;
    if (remain > 0) {
        remain -= Engine::Time::Delta();
        return;
    }
    using enum EnemyUICondition::ConditionCategory;
    currentCategory = currentCategory == Barrier ? WeakPoint : Barrier;
    for (const auto& condition : enemyUIConditions) {
        if (condition && condition->IsActive()) condition->UpdateDisplay(currentCategory);
    }
    remain = DisplayTime;
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyUIConditionManager)
