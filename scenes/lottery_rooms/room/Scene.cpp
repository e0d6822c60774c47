#include "scenes/lottery_rooms/room/Scene.h"

#include <algorithm>

#include "api/actroom/ActRoomCalls.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/frame/Time.h"
#include "engine/input/Vibration.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "scenes/quest_rooms/ready/Scene.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Common::Dialog::Button;
using Common::Dialog::Buttons;
using IVKT::Scene::UI::Indicator;
using Status = MultiplayManager::PlayerStatus;
using TextTable = ZLKIT::Text::Manager;

namespace {

void UpdateChat(bool isOn) {
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->SetAutoUpdateChat(isOn);
}

}  // namespace

void Control::OnCreate() {
    Common::RoomControl::OnCreate();
    mode_ = ZLKIT::Common::Mode::create<State>(this);
}

void Control::OnStart() {
    UpdateChat(false);
    if (view_) return;
    view_ = View::Create();
    const auto& lotteries = repository->GachaRepository().GachaData->gachaList;
    const auto lottery = std::ranges::find(lotteries, Own<Model>().argument->_gachaId, &Http::Gacha::GachaTop::gacha_id);
    if (lottery == lotteries.end()) return;
    cost_ = (*lottery)->item;
    Shown().SetGachaItem(cost_->item_id, cost_->num);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    if (isClosing_) return OnClosed(-1);
    View& view = Shown();
    view._btnGachaStart->onClick = [this] { OnClickGachaStart(); };
    view._btnGuestReady->onClick = [this] { OnClickGuestReady(); };
    view._btnGuestRelease->onClick = [this] {
        if (IsIn(State::Matching)) SetOwnStatus(Status::NONE);
    };
    view._roomPassView->_buttonPasswordCopy->onClick = [this] { OnClickCopy(); };
    view._roomPassView->_buttonRoomOpen->onClick = [this] { OnClickRoomOpen(); };
    for (size_t i = 0; i < view._roomMemberViews.size(); ++i)
        view._roomMemberViews[i]->onClick = [this, i] { OnClickMemberView(static_cast<int32_t>(i) + 1); };
    if (!std::exchange(isRoomEntryComplete, true)) mode_->set(State::Entry);
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    View& view = Shown();
    for (const auto& button : {view._btnGachaStart, view._btnGuestReady, view._btnGuestRelease,
                               view._roomPassView->_buttonPasswordCopy, view._roomPassView->_buttonRoomOpen})
        button->onClick = nullptr;
    for (const auto& seat : view._roomMemberViews) seat->onClick = nullptr;
}

void Control::OnOverrideDestroy() {
    UpdateChat(true);
    DestroyView();
}

bool Control::IsPlayGachaSequence() const {
    return IsIn(State::EntryHost) || IsIn(State::EntryGuest) || IsIn(State::Confirm);
}

void Control::ShowMembers() {
    if (view_) Shown().ShowMembers();
}

void Control::Ask(const char* title, const char* message, std::function<void()> agreed) {
    Buttons buttons = Button::OkCancel();
    buttons[0].text = TextTable::GetText("common_stop");
    OpenDialog(TextTable::GetText(title), TextTable::GetText(message), std::move(buttons),
               [agreed = std::move(agreed)](int32_t index) {
                   if (index == 1) agreed();
               });
}

// Entering.

void Control::Entry_Init() {
    room_->initMultiplayManager();
    SetEvents();
    Indicator::Start(true);
    const auto finished = [self = Engine::Ref<Control>(this)](const auto& me, int32_t code, const std::string& message) {
        if (self) self->CallbackRequestCreateOrJoinRoom(me, code, message);
    };
    const Argument& argument = *Own<Model>().argument;
    if (Own<Model>().IsOwner()) {
        MultiGachaManager::CreateRoom(argument._gachaId, finished);
    } else {
        MultiGachaManager::JoinRoom(*argument._actRoom, argument._password, finished);
    }
}

// The manager outlives this screen, so its handlers only refer to it.
void Control::SetEvents() {
    const Engine::Ref<Control> self(this);
    room_->AddRecieverInstance(*this);
    room_->AddJoinEvent([self](const auto& joiner) {
        if (self) self->OnJoined(joiner);
    });
    room_->AddLeaveEvent([self](const auto& leaver) {
        if (self) self->OnLeft(leaver);
    });
    const auto lost = [self](int32_t code) {
        return [self, code] {
            if (self) self->OnRoomLost(code);
        };
    };
    room_->AddChangeMasterEvent(lost(MastarRoomClose));
    room_->AddDisconnectEvent(lost(MastarRoomClose));
    room_->AddTerminateEvent(lost(RoomIsGone));
}

void Control::CallbackRequestCreateOrJoinRoom(const MultiplayManager::UserInfo& me, int32_t code,
                                              const std::string& message) {
    Indicator::Stop(true);
    if (code != 0) return Fail(code, message);
    room_->Players()[me.roomUserIndex] = room_->SetUserProperty(me);
    mode_->set(IsHost() ? State::None : State::Matching);
    if (IsHost()) ShowConditions();
    ShowMembers();
    if (IsHost()) return;
    MultiGachaManager::SyncMyPlayerData();
    MultiGachaManager::SendGameData(MultiplayManager::Constants::TARGET_OTHERS, "SendPlayerData");
}

void Control::OnJoined(const MultiplayManager::UserInfo& joiner) {
    if (!MultiGachaManager::GetMyUserProperty()) return;
    if (Util::Context::VibMultiRoomJoin) Engine::Vibrate();
    if (IsHost() && IsPlayGachaSequence()) room_->KickByUserNo(joiner.roomUserNo);
}

void Control::OnLeft(const MultiplayManager::UserInfo& leaver) {
    room_->Players().erase(leaver.roomUserIndex);
    ShowMembers();
}

// Getting ready.

void Control::Matching_Init() {
    _readyAttentionTime = 0;
    ShowMembers();
}

void Control::Matching_Proc() {
    const UserProperty* const me = MultiGachaManager::GetMyUserProperty();
    if (!me || ZLKIT::Scene::Manager::CurrentScene().get() != scene_.get()) return;
    if (MultiGachaManager::IsReady(*me)) {
        _readyAttentionTime = 0;
        return;
    }
    const float before = _readyAttentionTime;
    _readyAttentionTime += Engine::Time::Delta();
    if (before <= kAttention && _readyAttentionTime > kAttention) Shown().SetFlashReadyButton();
    if (_readyAttentionTime <= kPatience) return;
    _readyAttentionTime = 0;
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t answer) {
        if (!self || !self->IsIn(State::Matching)) return;
        if (answer > 0) self->OnClickGuestReady();
        if (answer < 0) self->PutOut(KickType::AutoKick);
    };
    using Map::Quest::Multi::Room::Ready::Argument;
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.Ready", std::make_shared<Argument>(answered));
}

void Control::ShowItemUseDialog(const char* title, const char* message, const char* button,
                                std::function<void()> execute) {
    if (!cost_) return;
    const auto agreed = [self = Engine::Ref<Control>(this), execute = std::move(execute)] {
        if (self) execute();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.PopupItemUseCommon",
        std::make_shared<Common::PopupItemUseCommon::Argument>(
            Common::PopupItemUseCommon::Use{.txtTitle = TextTable::GetText(title),
                                            .txtConfirm = TextTable::GetText(message),
                                            .txtUseNum = cost_->num,
                                            .txtBtnExecute = TextTable::GetText(button),
                                            .itemDef = cost_->item_id,
                                            .itemIconPath = Util::ItemUtil::GetItemImagePath(cost_->item_id),
                                            .execute = agreed}));
}

void Control::OnClickGuestReady() {
    ShowItemUseDialog("multigacha_guest_confirm_title", "multigacha_guest_confirm_detail", "multi_room_guest_ready_btn",
                      [this] {
                          if (IsIn(State::Matching)) SetOwnStatus(Status::READY);
                      });
}

void Control::SetOwnStatus(Status status) {
    UserProperty* const me = MultiGachaManager::GetMyUserProperty();
    if (!me) return;
    me->status = static_cast<int32_t>(status);
    ShowMembers();
    MultiGachaManager::SyncMyPlayerData();
}

// The host's tools.

void Control::OnClickMemberView(int32_t seat) {
    const auto member = room_->Players().find(seat);
    if (!IsHost() || IsPlayGachaSequence() || member == room_->Players().end() || member->second->isMaster) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    OpenDialog(TextTable::GetText("multi_room_kick_title"),
               TextTable::GetText("multi_room_kick_msg", {member->second->name}), Buttons{Button::OkCancel()},
               [this, kicked = member->second](int32_t index) {
                   const auto seated = room_->Players().find(kicked->index);
                   const bool isThere = seated != room_->Players().end() && seated->second->id == kicked->id;
                   if (index != 1 || !isThere || IsPlayGachaSequence()) return;
                   Battle::PlayerReplicationInfo told(*kicked, false);
                   told.isKicked = true;  // so that he knows why
                   MultiGachaManager::SendGameData(MultiplayManager::Constants::TARGET_OTHERS, "ReceiveSyncPlayerData",
                                                   told);
                   room_->Kick(kicked->index);
                   OpenDialog(TextTable::GetText("multi_room_kick_title"),
                              TextTable::GetText("multi_room_kick_end_msg", {kicked->name}), {Button::Close()}, {});
               });
}

void Control::ShowConditions() {
    const std::string password = MultiGachaManager::IsPassWord ? MultiGachaManager::Password : "";
    Shown()._roomPassView->Show(password, MultiGachaManager::IsNear);
}

void Control::OnClickCopy() { CopyPassword(MultiGachaManager::Password); }

// Each of the two hurdles goes for good; the server is told which are left.
void Control::OnClickRoomOpen() {
    Ask("multigacha_room_open_title", "multigacha_room_open_msg", [this] {
        const RoomPassView& pass = *Shown()._roomPassView;
        const bool isPass = MultiGachaManager::IsPassWord && !pass._togglePassword->IsOn();
        const bool isNear = MultiGachaManager::IsNear && !pass._toggleNear->IsOn();
        const auto opened = [self = Engine::Ref<Control>(this), isPass, isNear](const auto& answer, int32_t,
                                                                                const std::string&) {
            if (!self || !answer || !self->view_) return;
            MultiGachaManager::IsPassWord = isPass;
            MultiGachaManager::IsNear = isNear;
            self->ShowConditions();
        };
        IVKT::Common::Connect::Request(
            Http::ActRoom::UpdateActRoomRequest::Create(room_->roomInfo().roomId, isPass, false, isNear), opened);
    });
}

// Leaving. A guest needs nobody's permission: from then on he isn't ready, and pays nothing.

void Control::OnClickClose() {
    if (IsIn(State::Entry) || IsPlayGachaSequence() || IsIn(State::Kick) || IsIn(State::Error)) return;
    if (!IsHost()) return Leave();
    AskToCloseRoom([this] { Leave(); });
}

void Control::Leave() {
    LeaveSession();
    Close();
}

void Control::PutOut(KickType type) {
    mode_->set(State::Kick);
    LeaveSession();
    const bool isLate = type == KickType::AutoKick;
    OpenDialog(TextTable::GetText(isLate ? "multi_room_time_over_title" : "multi_starting_dialog_cutting_chara_title"),
               TextTable::GetText(isLate ? "multi_room_time_over_msg" : "multi_room_kick_rtn_msg"), {Button::Close()},
               [this](int32_t) { Close(); });
}

void Control::Fail(int32_t code, const std::string& message) {
    if (IsIn(State::Error) || IsIn(State::Kick)) return;
    _errorCode = code;
    _errorMessage = message;
    mode_->set(State::Error);
}

void Control::Error_Init() {
    LeaveSession();
    ShowError(_errorCode, _errorMessage);
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room

REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::Room)
