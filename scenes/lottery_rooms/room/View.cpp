/*
 * Builds the room's dialog and keeps its seats and buttons in step with the members. Create hides
 * the password panel and all buttons, and the control brings them up once it knows the player's
 * part. UpdateGachaButton takes the player's own entry from MultiGachaManager, so that entry must
 * be changed before the call.
 */
#include "scenes/lottery_rooms/room/View.h"

#include "api/gacha/Gacha.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

View* View::Create(int32_t gachaId) {
    return CreateReady<View>(
        "Prefabs/Gacha/Multi/multigacha_room",
        [gachaId](View& view) {
            view.Setup(ZLKIT::Text::Manager::GetText("multigacha_room_title"), "", {}, Common::Dialog::Size::Large,
                       false, {});
            view._roomPassView->gameObject->SetActive(false);
            const auto lottery = MultiGachaUtil::Find(gachaId);
            // A lottery that isn't found leaves the text empty.
            view.txtGain->SetText(lottery ? lottery->desc : "");
            view._roomButtonView->SetGachaItem(gachaId);
            view._roomButtonView->AllHide();
        },
        "Room");
}

RoomMemberView* View::GetRoomMemberViewByIndex(int32_t index) const {
    // Seats count from 1: with four views, 1 gives the first element and 4 the last, while 0 and 5
    // give nullptr and the callers do nothing. The test is made on signed numbers, before the cast
    // could turn a negative index into a huge one.
    const bool isSeat = index > 0 && index <= static_cast<int32_t>(_roomMemberViews.size());
    return isSeat ? _roomMemberViews[static_cast<size_t>(index) - 1].Get() : nullptr;
}

void View::SetPlayerData(const std::shared_ptr<UserProperty>& member) {
    if (auto* const seat = GetRoomMemberViewByIndex(member->index)) seat->SetMemberData(member);
}

void View::ShowWaitingMemberView(int32_t index) {
    if (auto* const seat = GetRoomMemberViewByIndex(index)) seat->ShowWaiting();
}

void View::AllMemberViewWaiting() {
    for (const auto& seat : _roomMemberViews) seat->ShowWaiting();
}

void View::UpdateGachaButton() {
    const auto me = MultiGachaManager::GetMyUserProperty();
    if (!me) return _roomButtonView->AllHide();
    // Passes true while fewer than two are ready: 1 gives true, 2 gives false.
    if (me->isMaster) return _roomButtonView->ShowGachaStartButton(MultiGachaManager::CountReadyMatchingPlayer() < 2);
    MultiGachaManager::IsReady(*me) ? _roomButtonView->ShowReleaseButton() : _roomButtonView->ShowReadyButton();
}

void View::UpdateRoomPassword(const std::string& password, bool isNear) {
    _roomPassView->gameObject->SetActive(!password.empty() || isNear);
    _roomPassView->SetVisiblePass(!password.empty());
    _roomPassView->SetPassword(password);
    _roomPassView->SetVisibleNear(isNear);
    _roomPassView->SetMaskBtnRoomOpen(true);  // until he has chosen what to lift
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room", Ivra::Scenes::Gacha::Multi::Room::View)
