/*
 * Draws one seat as loading, free or taken. Loading and free both begin with Clear, which also
 * drops the member, so PlayerData agrees with what is seen. SetMemberData fills a taken seat and
 * may be repeated for the same member: the bubble and the leader's icon are touched only when they
 * differ from what is shown.
 */
#include "scenes/lottery_rooms/room/RoomMemberView.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "scenes/rooms/RoomControl.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Common::CharaIconView;
using Util::Context;

void RoomMemberView::OnCreate() {
    _button->onClick = [this] { OnClick(); };
    // The seat counts as loading until ShowWaiting or SetMemberData is called for it.
    ShowLoading();
}

void RoomMemberView::SetEvent(OnClickEvent onClick, OnLongClickCharaIconEvent onLongClickCharaIcon) {
    _onClickEvent = std::move(onClick);
    _onLongClickCharaIconEvent = std::move(onLongClickCharaIcon);
}

void RoomMemberView::OnClick() {
    // The callback is copied first, so it survives the call even if it replaces itself through
    // SetEvent.
    if (const auto callback = _onClickEvent) callback(*this);
}

void RoomMemberView::Clear() {
    _playerData = nullptr;
    _textPlayerName->SetText("");
    _textLevel->SetText("");
    _imgLevel->gameObject->SetActive(false);
    // Only hides the leader; the icon itself is kept for the next member of this seat.
    _transformLeader->gameObject->SetActive(false);
    SetFukidashiVisible(false);
}

void RoomMemberView::ShowLoading() {
    Clear();
    _objShadow->SetActive(true);
    _objWanted->SetActive(false);
    _objLoading->SetActive(true);
}

void RoomMemberView::ShowWaiting() {
    Clear();
    _objShadow->SetActive(true);
    _objWanted->SetActive(true);
    _objLoading->SetActive(false);
}

void RoomMemberView::SetMemberData(const std::shared_ptr<UserProperty>& member) {
    // The seat of a member who is being put out shows as free at once, even if he is still handed
    // in here.
    if (!member || member->isKicked) return ShowWaiting();
    _playerData = member;
    for (const auto& free : {_objShadow, _objWanted, _objLoading}) free->SetActive(false);
    Common::RoomControl::ShowName(*member, *_textPlayerName);
    _textLevel->SetText(std::to_string(member->rank));
    _imgLevel->gameObject->SetActive(true);
    Context::data().UserLevelTierRepository().SetEmblemSprite(member->rank, _imgLevel);
    SetFukidashiVisible(MultiGachaManager::IsReady(*member));
    _transformLeader->gameObject->SetActive(true);
    // The deck's first card is the leader. Without a deck, or with an empty one, CreateIcon gets
    // nullptr.
    CreateIcon(member->deck && !member->deck->cards.empty() ? member->deck->cards.front() : nullptr);
}

void RoomMemberView::SetFukidashiVisible(bool isVisible) {
    // The entry animation belongs to the moment the bubble appears. Without this check a member
    // who stays ready would replay it at each update.
    if (isVisible == _objFukidashi->IsActiveSelf()) return;
    _objFukidashi->SetActive(isVisible);
    if (isVisible) _animFukidashi->SetTrigger("entry");
}

void RoomMemberView::CreateIcon(const std::shared_ptr<Common::CardData>& leader) {
    // Made on first need and then reused, so the settings and handlers below are applied once.
    if (!_leaderIconView) {
        _leaderIconView =
            CharaIconView::Create(_transformLeader, "RoomMemberView", CharaIconView::DisplayType::DISPLAY_TYPE_Z);
        _leaderIconView->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
        // A tap on the icon counts as a tap on the seat; only the long press has a callback of its
        // own.
        _leaderIconView->onClick = [this](CharaIconView&) { OnClick(); };
        _leaderIconView->onLongClick = [this](const CharaIconView& icon) {
            if (const auto callback = _onLongClickCharaIconEvent) callback(icon);
        };
    }
    // Compares pointers, not contents: the same card object isn't set again, while a new one is,
    // even with equal values.
    if (_leaderIconView->cardData() != leader) _leaderIconView->SetCardData(leader);
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomMemberView)
