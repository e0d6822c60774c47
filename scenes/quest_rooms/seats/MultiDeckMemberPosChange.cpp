/*
 * Shows the mark of a seat that may change places and runs the sheet that hides the change itself.
 * Trasition keeps an event and starts the sweep; the animation's Covered moment runs that event,
 * and the moment after it ends the movement and puts the mark back to Normal.
 */
#include "scenes/quest_rooms/seats/MultiDeckMemberPosChange.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

void MultiDeckMemberPosChange::SetUp() {
    SetActive(false);
    imgTrasition->gameObject->SetActive(false);
}

void MultiDeckMemberPosChange::SetActive(bool isActive) {
    isActive_ = isActive;
    SetMode(mode_);
}

void MultiDeckMemberPosChange::SetMode(Mode mode) {
    constexpr Engine::Color kWhite{1, 1, 1, 1}, kGrey{0.6f, 0.6f, 0.6f, 1};
    mode_ = mode;
    imgPosChange->gameObject->SetActive(isActive_);
    imgPosChange->SetColor(mode == Mode::Disable ? kGrey : kWhite);
    imgCheck->gameObject->SetActive(isActive_ && IsSelected());
}

void MultiDeckMemberPosChange::Trasition(std::function<void()> event) {
    if (event_) event_();  // the last change is still under way
    event_ = std::move(event);
    isMoving_ = true;
    imgTrasition->gameObject->SetActive(true);
    animator->SetTrigger("sweep");
}

void MultiDeckMemberPosChange::OnAnimationEvent(int id) {
    if (id == Covered) {
        // The event is taken out before it runs, so it cannot run twice, and a change that it
        // starts itself is kept.
        if (const auto event = std::exchange(event_, nullptr)) event();
        return;
    }
    isMoving_ = false;
    imgTrasition->gameObject->SetActive(false);
    SetMode(Mode::Normal);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::MultiDeckMemberPosChange)
