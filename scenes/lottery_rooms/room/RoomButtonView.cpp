/*
 * Shows at most one of the room's three buttons, each with the lottery's cost on it. SetEvent and
 * SetGachaItem prepare all three, hidden ones included, so switching between them later needs no
 * new setup. Every switch goes through ShowOnly, which keeps two from being visible together.
 */
#include "scenes/lottery_rooms/room/RoomButtonView.h"

#include "api/gacha/Gacha.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

void RoomBtnUseItemView::SetUp(int32_t gachaId) {
    const auto item = MultiGachaUtil::GetUseItem(gachaId);
    // Without an item for this lottery, icon and number stay as they were.
    if (!item) return;
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(item->item_id), _imageItemIcon);
    _txtUseNum->SetText(std::to_string(item->num));
}

void RoomButtonView::SetEvent(std::function<void()> onClickGachaStart, std::function<void()> onClickGuestReady,
                              std::function<void()> onClickGuestRelease) {
    _btnGachaStart->onClick = std::move(onClickGachaStart);
    _btnGuestReady->onClick = std::move(onClickGuestReady);
    _btnGuestRelease->onClick = std::move(onClickGuestRelease);
}

void RoomButtonView::SetGachaItem(int32_t gachaId) {
    for (const auto& view : {_btnGachaItemView, _btnGuestItemView, _btnGuestReleaseItemView}) view->SetUp(gachaId);
}

void RoomButtonView::ShowOnly(const IVKT::Scene::UI::ButtonCommon* shown) {
    // AllHide passes nullptr, which equals none of the buttons, so all three are hidden.
    for (const auto& button : {_btnGachaStart, _btnGuestReady, _btnGuestRelease})
        button->gameObject->SetActive(button == shown);
}

void RoomButtonView::ShowGachaStartButton(bool isShadow) {
    ShowOnly(_btnGachaStart);
    // One flag decides both the tap and the label, so a button that can't be tapped never carries
    // the start text.
    _btnGachaStart->EnableButton(!isShadow);
    _btnGachaStart->txt->SetText(
        ZLKIT::Text::Manager::GetText(isShadow ? "multi_room_ready_btn" : "multigacha_room_start_btn"));
}

void RoomButtonView::SetFlashReadyButton() {
    // The caller repeats this, so the trigger is set only outside Highlight; otherwise each call
    // would ask for the animation again.
    if (_btnGuestReady->anim && !_btnGuestReady->anim->IsInState("Highlight"))
        _btnGuestReady->anim->SetTrigger("Highlight");
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomBtnUseItemView)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomButtonView)
