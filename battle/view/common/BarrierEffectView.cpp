/*
 * Plays the barrier's animation with its sound and lets events in that animation show and hide the
 * picture of the bad state. UpdateBarrierState picks that picture beforehand.
 */
#include "battle/view/common/BarrierEffectView.h"

#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle::Common {

void BarrierEffectView::OnCreate() {
    animEvent->onEvent = [this](int32_t id) {
        // Event 0 shows the picture, 1 hides it; from 2 on events change nothing.
        if (id < 2) imgCharaState->gameObject->SetActive(id == 0);
    };
}

void BarrierEffectView::PlayActiveAnim(const std::string& text) {
    registText->gameObject->SetActive(true);
    PlayActiveAnim();
    // An empty text leaves the label as it was.
    if (!text.empty()) registText->SetText(text + ZLKIT::Text::Manager::GetText("battle_invalid"));
}

void BarrierEffectView::PlayActiveAnim() {
    SePlayer::Play(Sound::BATTLE::SE_STATUS_BARRIER_GENERATE);
    animator->SetTrigger("Active");
}

void BarrierEffectView::UpdateBarrierState(int32_t, int32_t subCategory) {
    // An index beyond the list keeps the former picture.
    if (subCategory >= 0 && subCategory < std::ssize(sprBadState)) imgCharaState->SetSprite(sprBadState[subCategory]);
}

}  // namespace Ivra::Scenes::Battle::Common

REGISTER_COMPONENT(Ivra::Scenes::Battle::Common::BarrierEffectView)
