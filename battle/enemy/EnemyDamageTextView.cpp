#include "battle/enemy/EnemyDamageTextView.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr float kRisePerSecond = 600;

}  // namespace

void EnemyDamageTextView::SetDamageValue(const std::string& digits) {
    txtValue->SetText(digits);
    txtWidth->SetText(digits);
}

Engine::Transform* EnemyDamageTextView::AddPos(AddPosition position) const {
    const auto index = static_cast<size_t>(position);
    return index < addPos.size() && addPos[index] ? addPos[index]->transform : transform;
}

size_t EnemyDamageTextView::LabelsAbove() const {
    return AddPos(AddPosition::Killer)->ChildCount() + AddPos(AddPosition::Guard)->ChildCount();
}

size_t EnemyDamageTextView::LabelsBelow() const {
    return AddPos(AddPosition::WeakHit)->ChildCount() + AddPos(AddPosition::CriticalHit)->ChildCount();
}

bool EnemyDamageTextView::IsFading() const {
    const auto* look = damageAnimator->gameObject->GetComponent<Engine::CanvasGroup>();
    return look && look->alpha < 1;
}

Engine::Routine EnemyDamageTextView::Follow(Engine::Ref<Engine::Transform> enemy, float room) {
    for (; enemy; co_await Engine::NextFrame{}) {
        const Engine::Vector3 now = transform->Position();
        const float y = std::min(now.y + kRisePerSecond * Engine::Time::Delta(), height);
        transform->SetPosition({std::clamp(enemy->Position().x + aside, -room, room), y, now.z});
    }
}

void EnemyDamageAddTextView::HideAll() {
    for (const auto& part : {KillerRoot, RaceKiller, ElemKiller, BothKiller, GuardRoot, RaceGuard, ElemGuard, BothGuard,
                             WeakHit, CriticalHit, Total}) {
        part->SetActive(false);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyDamageTextView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyDamageAddTextView)
VIEW_TEMPLATE("Prefabs/Battle/enemy_damage_text", Ivra::Scenes::Battle::EnemyDamageTextView)
VIEW_TEMPLATE("Prefabs/Battle/enemy_damage_add_text", Ivra::Scenes::Battle::EnemyDamageAddTextView)
