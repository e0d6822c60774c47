/*
 * Puts a short effect on a slot. Show only creates the template; the created component plays its
 * animation and destroys itself, so callers have nothing to keep.
 */
#include "battle/gimmick/BlockGimmickDamageUnit.h"

#include "battle/flow/GameManager.h"
#include "battle/hand/Word.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void BlockGimmickDamageUnit::Show(const std::string& path, const Word& word) {
    GameManager::Instance()->battleResources->InstantiateLoadObject(path, word.gimmickEffectPos->transform);
}

void BlockGimmickDamageUnit::OnFirstFrame() {
    animator->SetTrigger("damage");
    // The unit is a parameter because a coroutine copies its parameters into its frame, while
    // captures would die with the temporary lambda.
    StartRoutine([](Engine::Ref<BlockGimmickDamageUnit> self) -> Engine::Routine {
        co_await Engine::Seconds{1};
        if (self) Engine::SceneObject::Destroy(self->gameObject);
    }(this));
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BlockGimmickDamageUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_toge_damage", Ivra::Scenes::Battle::BlockGimmickDamageUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_electric_damage", Ivra::Scenes::Battle::BlockGimmickDamageUnit)
