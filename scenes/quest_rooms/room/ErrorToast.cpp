/*
 * Shows a message whose opacity is worked out each frame from the time since Show, so a new
 * message just starts the time over.
 */
#include "scenes/quest_rooms/room/ErrorToast.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

void ErrorToast::Show(const std::string& message) {
    gameObject->SetActive(true);
    _errorMessageText->SetText(message);
    shownAt_ = Engine::Time::UnscaledNow();
}

void ErrorToast::OnFrame() {
    const auto age = static_cast<float>(Engine::Time::UnscaledNow() - shownAt_);
    const float left = WAIT_TIME + FADE_TIME - age;
    // The nearer end decides: 0.15 s after the start or before the end gives 0.5.
    _canvasGroup->alpha = std::clamp(std::min(age, left) / FADE_TIME, 0.f, 1.f);
    if (left <= 0) gameObject->SetActive(false);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::ErrorToast)
