#include "battle/enemy/EnemyDamageTextView.h"

#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void EnemyDamageTextView::SetDamageValue(const std::string& digits) {
    txtValue->SetText(digits);
    txtWidth->SetText(digits);
}

Engine::Transform* EnemyDamageTextView::AddPos(AddPosition position) const {
    const auto index = static_cast<size_t>(position);
    return index < addPos.size() && addPos[index] ? addPos[index]->transform : transform;
}

void EnemyDamageAddTextView::HideAll() {
    for (const auto& part : {KillerRoot, RaceKiller, ElemKiller, BothKiller, GuardRoot, RaceGuard, ElemGuard, BothGuard, WeakHit, CriticalHit, Total}) {
        part->SetActive(false);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyDamageTextView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyDamageAddTextView)
VIEW_TEMPLATE("Prefabs/Battle/enemy_damage_text", Ivra::Scenes::Battle::EnemyDamageTextView)
VIEW_TEMPLATE("Prefabs/Battle/enemy_damage_add_text", Ivra::Scenes::Battle::EnemyDamageAddTextView)
