#pragma once

#include <functional>
#include <string>

#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/CustomToggle.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

// What keeps others out of the host's room: its password, and that they aren't near. He chooses what to lift; what he
// has lifted is masked.
class RoomPassView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> _textPassword;
    Engine::Ref<Engine::SceneObject> _keyPassGroup;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _buttonPasswordCopy, _buttonRoomOpen;
    Engine::Ref<IVKT::GUI::CustomToggle> _togglePassword, _toggleNear;
    RECORD(RoomPassView, _textPassword, _keyPassGroup, _buttonPasswordCopy, _buttonRoomOpen, _togglePassword,
           _toggleNear)

    // The toggles' event comes with either of them.
    void SetEvent(std::function<void()> onClickCopy, std::function<void()> onClickRoomOpen,
                  std::function<void()> onToggle);

    void SetPassword(const std::string& password);
    void SetVisiblePass(bool isVisible);
    void SetVisibleNear(bool isVisible) { _toggleNear->gameObject->SetActive(isVisible); }
    bool IsPassOn() const { return _togglePassword->IsOn(); }
    bool IsNearOn() const { return _toggleNear->IsOn(); }
    void SetMaskPasswordToggle(bool isMasked) { _togglePassword->Enable(!isMasked); }
    void SetMaskNearToggle(bool isMasked) { _toggleNear->Enable(!isMasked); }
    void SetMaskBtnRoomOpen(bool isMasked) { _buttonRoomOpen->EnableButton(!isMasked); }
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
