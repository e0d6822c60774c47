#pragma once

#include "scenes/common/dialog/View.h"
#include "scenes/lottery_rooms/room/RoomButtonView.h"
#include "scenes/lottery_rooms/room/RoomMemberView.h"
#include "scenes/lottery_rooms/room/RoomPassView.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

// Who has come, what they gain by it, the button that matters to the player now, and for the host whom his room is
// closed to.
class View : public Common::Dialog::View {
public:
    std::vector<Engine::Ref<RoomMemberView>> _roomMemberViews;  // by their seats; the first is 1
    Engine::Ref<Engine::Text> txtGain;
    Engine::Ref<RoomButtonView> _roomButtonView;
    Engine::Ref<RoomPassView> _roomPassView;
    DERIVED_RECORD(View, Common::Dialog::View, _roomMemberViews, txtGain, _roomButtonView, _roomPassView)

    static View* Create(int32_t gachaId);

    RoomMemberView* GetRoomMemberViewByIndex(int32_t index) const;  // nullptr when there is no such seat
    void SetPlayerData(const std::shared_ptr<UserProperty>& member);
    void ShowWaitingMemberView(int32_t index);
    void AllMemberViewWaiting();
    void UpdateGachaButton();
    // The host sees what he has asked for. An empty password is none.
    void UpdateRoomPassword(const std::string& password, bool isNear);
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
