#include "scenes/quest_rooms/room/View.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/model/DeckData.h"
#include "data/util/IvraCommon.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using TextTable = ZLKIT::Text::Manager;
using Status = MultiplayManager::PlayerStatus;
using InfoMode = Common::MultiDeckMemberView::InfoMode;

View* View::Create() {
    return CreateOnce<View>(
        "Prefabs/Multi/room_starting",
        [](View& view) {
            view.Setup(TextTable::GetText("multi_room_title"), "", {}, Common::Dialog::Size::Large, false, {});
            for (const Button& button : {view.btnBattleStart, view.btnGuestReady, view.btnGuestRelease})
                button->gameObject->SetActive(false);
            view.StampWindow->Setup(view.imgStampBtn);
            view.errorToast->gameObject->SetActive(false);
            for (const auto& toggle : {view.passCheckBtn, view.nearCheckBtn})
                toggle->onValueChanged.AddListener(&view, [&view](bool) { view.EnableOpenRoom(); });
            view.objPassRoot->SetActive(false);
            view.objBonus->SetActive(false);
        },
        "Room");
}

void View::SetHeaderInfo(const Common::QuestData& quest, bool isMaster) {
    constexpr int32_t kForLuck = 7;
    hasLuckBonus_ = std::ranges::any_of(quest.master->clear_reward_list,
                                        [](const auto& pack) { return pack.reward_type == kForLuck; });
    txtStageName->SetText(quest.master->quest_name);
    const auto& own = quest.individual;
    imgClear->SetActive(isMaster && own && own->is_clear);
    imgNew->SetActive(isMaster && own && own->is_first);
    _btnPosChange->gameObject->SetActive(isMaster);
}

void View::ShowMembers(MultiplayManager& room) {
    for (size_t i = 0; i < seats.size(); ++i) {
        const auto member = room.Players().find(static_cast<int32_t>(i) + 1);
        if (member == room.Players().end()) {
            seats[i]->Clear();
        } else {
            seats[i]->SetDeckData(*member->second);
        }
    }
    SetTotalHp(room);
    SetBonus(room);
    if (room.IsMasterClient()) SetBattleStartButton(room);
}

// The party fights with the average of its members' points.
void View::SetTotalHp(MultiplayManager& room) {
    int64_t sum = 0;
    for (const auto& [seat, member] : room.Players()) sum += member->deck ? member->deck->hpSum() : 0;
    const auto average = static_cast<int32_t>(sum / std::max<int64_t>(std::ssize(room.Players()), 1));
    txtTotalHp->SetText(
        TextTable::GetText("multi_room_total_hp", {Util::IvraCommon::MakeFormatedStringByNum(average)}));
}

// Some quests give more for every member, and twice for those whose leader has full luck.
void View::SetBonus(MultiplayManager& room) {
    int32_t bonus = 0;
    for (const auto& [seat, member] : room.Players()) {
        const auto leader = member->deck ? member->deck->cards.front() : nullptr;
        bonus += leader && leader->IsMaxLuk() ? 2 : 1;
    }
    objBonus->SetActive(hasLuckBonus_ && bonus > 1);
    txtBonus->SetText(TextTable::GetText("multi_room_bonus", {bonus}));
}

void View::SetBattleStartButton(MultiplayManager& room) {
    const auto me = room.Players().find(room.myInfo().roomUserIndex);
    const bool isChanging =
        me == room.Players().end() || me->second->status == static_cast<int32_t>(Status::POS_CHANGE);
    const auto isReadyGuest = [](const auto& seat) {
        return !seat.second->isMaster && seat.second->status == static_cast<int32_t>(Status::READY) &&
               !seat.second->changeStatus;
    };
    const auto ready = 1 + std::ranges::count_if(room.Players(), isReadyGuest);
    const bool canStart = ready > 1 && !isChanging;
    btnBattleStart->gameObject->SetActive(true);
    btnBattleStart->EnableButton(canStart);
    btnBattleStart->txt->SetText(canStart ? TextTable::GetText("multi_room_run_btn", {static_cast<int32_t>(ready)})
                                          : TextTable::GetText("multi_room_ready_btn"));
    _btnPosChange->EnableButton(room.Players().size() > 1);
}

void View::SetChangeViewMode() {
    infoMode_ = infoMode_ == InfoMode::Detail ? InfoMode::Deck : InfoMode::Detail;
    for (const auto& seat : seats) seat->ChangeMode(infoMode_);
}

void View::SetReadyOkay(bool isOkay) {
    btnGuestRelease->gameObject->SetActive(isOkay);
    btnGuestReady->gameObject->SetActive(!isOkay);
}

void View::SetWarningButton() {
    if (btnGuestReady->anim) btnGuestReady->anim->SetTrigger("Highlight");
}

void View::ShowConditions(const std::string& password, bool isGuild, bool isNear) {
    const bool isPass = !password.empty();
    objPassRoot->SetActive(isPass || isGuild || isNear);
    btnPassCopy->gameObject->SetActive(isPass);
    btnPassCopy->txt->SetText(password);
    passCheckRoot->SetActive(isPass || isGuild);
    passCheckTxt->SetText(TextTable::GetText(isPass ? "multi_room_password_title" : "multi_room_guild"));
    nearCheckRoot->SetActive(isNear);
    EnableOpenRoom();
}

// Only when there is a condition to lift.
void View::EnableOpenRoom() {
    btnOpenRoom->EnableButton((passCheckRoot->IsActiveSelf() && passCheckBtn->IsOn()) ||
                              (nearCheckRoot->IsActiveSelf() && nearCheckBtn->IsOn()));
}

void View::DisplayStamp(int32_t stamp, int32_t seat) {
    constexpr double kSeconds = 2;
    const std::string picture = Common::Stamp::StampWindowView::PictureOf(stamp);
    if (picture.empty() || seat < 1 || seat > static_cast<int32_t>(kSeats)) return;
    seats[static_cast<size_t>(seat) - 1]->ShowStamp(picture);
    stampsUntil_ = Engine::Time::UnscaledNow() + kSeconds;
}

void View::OnFrame() {
    if (stampsUntil_ == 0 || Engine::Time::UnscaledNow() < stampsUntil_) return;
    stampsUntil_ = 0;
    for (const auto& seat : seats) seat->ShowStamp("");
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::View)
VIEW_TEMPLATE("Prefabs/Multi/room_starting", Ivra::Scenes::Map::Quest::Multi::Room::View)
