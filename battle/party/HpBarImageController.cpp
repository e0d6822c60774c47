#include "battle/party/HpBarImageController.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void HpBarImageController::SetHp(float value) {
    hp = value;
    if (MaxHp < 0.01f) return;
    const float ratio = std::min(hp / MaxHp, 1.f);
    if (bar1st->FillAmount() == ratio) return;
    bar1st->SetFillAmount(ratio);
    if (bar2nd) StartRoutine(Trail());
}

Engine::Routine HpBarImageController::Trail() {
    constexpr int32_t kSteps = 20;
    const float to = hp / MaxHp;
    const float step = (bar2nd->FillAmount() - to) / kSteps;
    for (int32_t i = 0; i < kSteps && to < bar2nd->FillAmount(); ++i) {
        bar2nd->SetFillAmount(std::max(bar2nd->FillAmount() - step, to));
        co_await Engine::NextFrame{};
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::HpBarImageController)
