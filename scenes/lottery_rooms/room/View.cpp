#include "scenes/lottery_rooms/room/View.h"

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/choice/ChoiceIcon.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Common::CharaIconView;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

void RoomMemberView::SetMemberData(const UserProperty* member) {
    constexpr Engine::Color kOwn{0.89f, 0.34f, 0.3f}, kOther{0.17f, 0.16f, 0.2f};
    _objMember->SetActive(member != nullptr);
    _objWanted->SetActive(member == nullptr);
    _button->onClick = [this] {
        if (const auto callback = onClick) callback();
    };
    if (!member) return;
    const auto& user = Context::data().user;
    const bool isOwn = user && user->user_id == member->id;
    _textPlayerName->SetText(isOwn ? TextTable::GetText("multigacha_room_my_name") : member->name);
    _textPlayerName->SetColor(isOwn ? kOwn : kOther);
    _textLevel->SetText(std::to_string(member->rank));
    Context::data().UserLevelTierRepository().SetEmblemSprite(member->rank, _imgLevel);
    _objFukidashi->SetActive(MultiGachaManager::IsReady(*member));

    const auto leader = member->deck && !member->deck->cards.empty() ? member->deck->cards.front() : nullptr;
    if (!_leaderIconView) {
        _leaderIconView = CharaIconView::Create(_transformLeader, "Room", CharaIconView::DisplayType::DISPLAY_TYPE_Z);
        _leaderIconView->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
        _leaderIconView->onClick = [this](CharaIconView&) {
            if (const auto callback = onClick) callback();
        };
        _leaderIconView->onLongClick = [](CharaIconView& icon) {
            if (icon.cardData()) GachaList::Choice::OpenDetail(icon.cardData());
        };
    }
    if (_leaderIconView->cardData() != leader) _leaderIconView->SetCardData(leader);
}

void RoomPassView::Setup() {
    for (const auto& toggle : {_togglePassword, _toggleNear}) {
        toggle->onValueChanged.AddListener(this, [this](bool) { UpdateOpenButton(); });
    }
    gameObject->SetActive(false);
}

void RoomPassView::Show(const std::string& password, bool isNear) {
    gameObject->SetActive(!password.empty() || isNear);
    _textPassword->SetText(TextTable::GetText("multigacha_room_password", {password}));
    _keyPassGroup->SetActive(!password.empty());
    _togglePassword->gameObject->SetActive(!password.empty());
    _toggleNear->gameObject->SetActive(isNear);
    _togglePassword->SetOnSilently(false);
    _toggleNear->SetOnSilently(false);
    UpdateOpenButton();
}

View* View::Create() {
    return CreateOnce<View>(
        "Prefabs/Gacha/Multi/multigacha_room",
        [](View& view) {
            view.Setup(TextTable::GetText("multigacha_room_title"), "", {}, Common::Dialog::Size::Large, false, {});
            view._roomPassView->Setup();
            view.ShowMembers();
        },
        "Room");
}

void View::SetGachaItem(int32_t itemId, int32_t num) {
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(itemId), _imageItemIcon);
    _txtUseNum->SetText(std::to_string(num));
}

void View::ShowMembers() {
    const auto& members = MultiGachaManager::MatchingPlayers();
    for (size_t i = 0; i < _roomMemberViews.size(); ++i) {
        const auto member = members.find(static_cast<int32_t>(i) + 1);
        _roomMemberViews[i]->SetMemberData(member == members.end() ? nullptr : member->second.get());
    }
    UpdateGachaButton();
}

void View::UpdateGachaButton() {
    const UserProperty* const me = MultiGachaManager::GetMyUserProperty();
    const bool isReady = me && MultiGachaManager::IsReady(*me);
    _btnGachaStart->gameObject->SetActive(me && me->isMaster);
    _btnGachaStart->EnableButton(MultiGachaManager::CountReadyMatchingPlayer() > 1);
    _btnGuestReady->gameObject->SetActive(me && !me->isMaster && !isReady);
    _btnGuestRelease->gameObject->SetActive(me && !me->isMaster && isReady);
}

void View::SetFlashReadyButton() {
    if (_btnGuestReady->anim) _btnGuestReady->anim->SetTrigger("Highlight");
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomMemberView)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::RoomPassView)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Room::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room", Ivra::Scenes::Gacha::Multi::Room::View)
