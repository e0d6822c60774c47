#include "battle/hand/CardStateItem.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/flow/GameManager.h"
#include "battle/view/EffectManager.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardStateItem)

namespace Ivra::Scenes::Battle {

void CardStateItem::InstantiateResource(Engine::Transform* root) {
    if (effectPrefab) Game().effectManager->Start(effectPrefab, root);
}

void CardStateItem::SwitchLevelState(int32_t turns) {
    if (level.empty()) return;
    const size_t shown = std::min(static_cast<size_t>(std::max(turns, 0)), level.size() - 1);
    for (size_t i = 0; i < level.size(); ++i) {
        if (level[i]) level[i]->SetActive(i == shown);
    }
}

}  // namespace Ivra::Scenes::Battle
