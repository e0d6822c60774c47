#include "battle/hand/ProjectedCardView.h"

#include "battle/flow/GameManager.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::ProjectedCardView)

namespace Ivra::Scenes::Battle {

void ProjectedCardView::OnCreate() {
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

void ProjectedCardView::SetAlpha(float alpha) {
    CardView::SetTopColor(gradientColor, gradientColor->colorTop.WithAlpha(alpha));
}
void ProjectedCardView::SetDark() { CardView::SetTopColor(gradientColor, {0, 0, 0, 1}); }
void ProjectedCardView::SetLight() { CardView::SetTopColor(gradientColor, {}); }

void ProjectedCardView::OnFrame() {
    const auto tell = [](const auto& listener) {
        return [&listener](Engine::Collider& area) {
            if (listener) listener(area);
        };
    };
    slots_.Update(*hitArea, Word::HitAreasOfRow(), tell(onTriggerEnter), tell(onTriggerExit));
}

void ProjectedCardView::OnAnimEvent(int32_t id) {
    constexpr int32_t HasArrived = 10;
    if (id == HasArrived) effectAnim->SetTrigger("Idle2Stay");
    if (onAnimEvent) onAnimEvent(id);
}

}  // namespace Ivra::Scenes::Battle
