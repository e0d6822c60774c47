#pragma once

#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/View.h"

namespace Ivra {
struct UserProperty;
}
namespace Ivra::Scenes::Common {
class CharaIconView;
}

namespace Ivra::Scenes::Gacha::Multi::Room {

// A seat of the room: a member with his leader, or the wish for one. A bubble says that he is ready.
class RoomMemberView : public Engine::Component {
public:
    std::function<void()> onClick;

    Engine::Ref<Engine::SceneObject> _objMember, _objWanted, _objFukidashi;
    Engine::Ref<Engine::Text> _textPlayerName, _textLevel;
    Engine::Ref<Engine::Image> _imgLevel;
    Engine::Ref<Engine::Transform> _transformLeader;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> _button;
    RECORD(RoomMemberView, _objMember, _objWanted, _objFukidashi, _textPlayerName, _textLevel, _imgLevel,
           _transformLeader, _button)

    void SetMemberData(const UserProperty* member);  // nullptr: the seat is free

private:
    Engine::Ref<Common::CharaIconView> _leaderIconView;
};

// The host's password, and the way to open the room to those who don't know it or aren't near.
class RoomPassView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> _textPassword;
    Engine::Ref<Engine::SceneObject> _keyPassGroup;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _buttonPasswordCopy, _buttonRoomOpen;
    Engine::Ref<IVKT::GUI::CustomToggle> _togglePassword, _toggleNear;  // what is to be lifted
    RECORD(RoomPassView, _textPassword, _keyPassGroup, _buttonPasswordCopy, _buttonRoomOpen, _togglePassword, _toggleNear)

    void Setup();
    // What still keeps others out; nothing when there is no such thing.
    void Show(const std::string& password, bool isNear);

private:
    void UpdateOpenButton() { _buttonRoomOpen->EnableButton(_togglePassword->IsOn() || _toggleNear->IsOn()); }
};

class View : public Common::Dialog::View {
public:
    std::vector<Engine::Ref<RoomMemberView>> _roomMemberViews;  // by their seats; the first is 1
    Engine::Ref<RoomPassView> _roomPassView;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnGachaStart, _btnGuestReady, _btnGuestRelease;
    Engine::Ref<Engine::Image> _imageItemIcon;
    Engine::Ref<Engine::Text> _txtUseNum;
    DERIVED_RECORD(View, Common::Dialog::View, _roomMemberViews, _roomPassView, _btnGachaStart, _btnGuestReady,
                   _btnGuestRelease, _imageItemIcon, _txtUseNum)

    static View* Create();
    // What the lottery costs each of them.
    void SetGachaItem(int32_t itemId, int32_t num);
    void ShowMembers();
    void SetFlashReadyButton();

private:
    void UpdateGachaButton();
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
