/*
 * Turns the parts of a buff's effect on and off and passes on the end of the icon's animation.
 */
#include "battle/hand/BuffEffectController.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BuffEffectController)

namespace Ivra::Scenes::Battle {

void BuffEffectController::OnFirstFrame() {
    constexpr int32_t IconFinished = 10;
    if (!iconAnimeReceiver) return;
    iconAnimeReceiver->onEvent = [this](int32_t id) {
        // The callback is looked up when the event comes, so it may be set later.
        if (id == IconFinished && onIconAnimationFinished) onIconAnimationFinished();
    };
}

// The animator's flag means off, hence the negation.
void BuffEffectController::DispBuffEffect(bool isDisp) { effAnimtor->SetBool("idle_off", !isDisp); }

void BuffEffectController::DispRefrectionEffect(bool isDisp) {
    if (rootAnimator) rootAnimator->SetBool("active", isDisp);
}

void BuffEffectController::DispAttachEffect(bool isDisp) {
    if (!isDisp && startupRoot) startupRoot->SetActive(false);
}

}  // namespace Ivra::Scenes::Battle
