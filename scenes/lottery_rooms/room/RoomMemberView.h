#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonAnimation.h"

namespace Ivra {
struct UserProperty;
}
namespace Ivra::Scenes::Common {
class CardData;
class CharaIconView;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Gacha::Multi::Room {

// A seat of the room: a member with his leader, or the wish for one. A bubble says that he is ready.
class RoomMemberView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> _objShadow, _objWanted, _objLoading, _objFukidashi;
    Engine::Ref<Engine::Animator> _animFukidashi;
    Engine::Ref<Engine::Text> _textPlayerName, _textLevel;
    Engine::Ref<Engine::Image> _imgLevel;
    Engine::Ref<Engine::Transform> _transformLeader;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> _button;
    RECORD(RoomMemberView, _objShadow, _objWanted, _objLoading, _objFukidashi, _animFukidashi, _textPlayerName,
           _textLevel, _imgLevel, _transformLeader, _button)

    using OnClickEvent = std::function<void(const RoomMemberView&)>;
    using OnLongClickCharaIconEvent = std::function<void(const Common::CharaIconView&)>;
    void SetEvent(OnClickEvent onClick, OnLongClickCharaIconEvent onLongClickCharaIcon);

    void ShowLoading();  // nobody knows yet who is in the room
    void ShowWaiting();  // the seat is free
    void SetMemberData(const std::shared_ptr<UserProperty>& member);
    const std::shared_ptr<UserProperty>& PlayerData() const { return _playerData; }  // nullptr: the seat is free

protected:
    void OnCreate() override;

private:
    void Clear();
    void SetFukidashiVisible(bool isVisible);
    void CreateIcon(const std::shared_ptr<Common::CardData>& leader);
    void OnClick();

    std::shared_ptr<UserProperty> _playerData;
    Engine::Ref<Common::CharaIconView> _leaderIconView;
    OnClickEvent _onClickEvent;
    OnLongClickCharaIconEvent _onLongClickCharaIconEvent;
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
