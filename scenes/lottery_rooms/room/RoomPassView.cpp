/*
 * Connects the room's password panel with its owner: two buttons and two toggles report through
 * callbacks.
 */
#include "scenes/lottery_rooms/room/RoomPassView.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

void RoomPassView::SetEvent(std::function<void()> onClickCopy, std::function<void()> onClickRoomOpen,
                            std::function<void()> onToggle) {
    _buttonPasswordCopy->onClick = std::move(onClickCopy);
    _buttonRoomOpen->onClick = std::move(onClickRoomOpen);
    for (const auto& toggle : {_togglePassword, _toggleNear}) {
        // Listeners add up, so the old ones go first; otherwise a second SetEvent would have one
        // change reported twice.
        toggle->onValueChanged.Clear();
        // The new value isn't passed on, nor which toggle changed; the owner has to look for
        // himself.
        if (onToggle) toggle->onValueChanged.AddListener(this, [onToggle](bool) { onToggle(); });
    }
}

void RoomPassView::SetPassword(const std::string& password) {
    _textPassword->SetText(ZLKIT::Text::Manager::GetText("multigacha_room_password", {password}));
}

// Leaves _toggleNear alone, as it doesn't depend on a password.
void RoomPassView::SetVisiblePass(bool isVisible) {
    _keyPassGroup->SetActive(isVisible);
    _togglePassword->gameObject->SetActive(isVisible);
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomPassView)
