#pragma once

#include <vector>

#include "battle/enemy/EnemyUICondition.h"

namespace Ivra::Scenes::Battle {

class EnemyUI;

// Lets the plates of all enemies change together between barriers and weak points. While a special weak point comes or
// goes, they stay as they are.
class EnemyUIConditionManager : public Engine::Component {
public:
    static constexpr float DisplayTime = 2.5f;

    void Initialize(const std::vector<EnemyUI*>& enemyUIs);

protected:
    void OnFrame() override;

private:
    std::vector<Engine::Ref<EnemyUICondition>> enemyUIConditions;
    float remain = 0;
    EnemyUICondition::ConditionCategory currentCategory = EnemyUICondition::ConditionCategory::Barrier;

    RECORD(EnemyUIConditionManager)
};

}  // namespace Ivra::Scenes::Battle
