/*
 * Carries one player from opening the room to the start of the common draw, and out again if it
 * comes to nothing. Its path runs through mode_: StartControl sets Entry once, a good answer moves
 * the host to None and a guest to Matching, and Leave, Kick and Error each end the session.
 * Questions and requests are answered later than they are asked, so their callbacks test the state
 * again before they act. The members live in room_ and MultiGachaManager, and the view is
 * refreshed from there after a change.
 */
#include "scenes/lottery_rooms/room/Scene.h"

#include "api/actroom/ActRoomCalls.h"
#include "api/gacha/Gacha.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/util/ItemUtil.h"
#include "engine/frame/Time.h"
#include "engine/input/Vibration.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/quest_rooms/ready/Scene.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using Common::Dialog::Button;
using IVKT::Scene::UI::Indicator;
using Status = MultiplayManager::PlayerStatus;
using TextTable = ZLKIT::Text::Manager;

void Control::OnCreate() {
    Common::RoomControl::OnCreate();
    // Has to exist before StartControl, since IsIn and each change of state go through mode_.
    mode_ = ZLKIT::Common::Mode::create<State>(this);
}

void Control::OnStart() {
    SetAutoUpdateChat(false);
    // A repeated start keeps the view that is there, with its seats and toggles as they are.
    if (view_) return;
    const Model& model = Own<Model>();
    View* const view = View::Create(model.GachaId());
    // Only the host gets the password panel; for a guest it stays hidden, as View::Create left it.
    if (view && model.IsOwner()) view->UpdateRoomPassword(model.Password(), MultiGachaManager::IsNear());
    view_ = view;
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    // A dialog that is already closing binds no buttons and enters no room.
    if (isClosing_) return OnClosed(-1);
    SetUIEvent(true);
    // Control can stop and start again, for instance around another scene. The flag is set on the
    // first start, so later ones only bind the buttons again and don't ask for a second room.
    if (!std::exchange(isRoomEntryComplete, true)) mode_->set(State::Entry);
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    SetUIEvent(false);
}

void Control::SetUIEvent(bool isOn) {
    View& view = Shown();
    // When isOn is false this gives empty functions, so the same calls that bind the buttons also
    // release them.
    const auto bind = [this, isOn](void (Control::*action)()) -> std::function<void()> {
        if (!isOn) return nullptr;
        return [this, action] { (this->*action)(); };
    };
    view._roomButtonView->SetEvent(bind(&Control::OnClickGachaStart), bind(&Control::OnClickGuestReady),
                                   bind(&Control::OnClickGuestRelease));
    view._roomPassView->SetEvent(bind(&Control::OnClickCopy), bind(&Control::OnClickRoomOpen),
                                 bind(&Control::OnToggle));
    RoomMemberView::OnClickEvent onClick;
    if (isOn) onClick = [this](const RoomMemberView& seat) { OnClickMemberView(seat); };
    const auto onLongClick = [](const Common::CharaIconView& icon) {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        OpenCharaDetail(icon.cardData());
    };
    for (const auto& seat : view._roomMemberViews) seat->SetEvent(onClick, onLongClick);
}

void Control::OnOverrideDestroy() {
    SetAutoUpdateChat(true);
    DestroyView();
}

// True from the start of the common draw until its confirmation is over. While it holds, the host
// can't kick by hand or open the room, nobody can close the dialog, and newcomers are turned away.
bool Control::IsPlayGachaSequence() const {
    return IsIn(State::EntryHost) || IsIn(State::EntryGuest) || IsIn(State::Confirm);
}

void Control::ShowMember(const MultiGachaManager::Member& member) {
    // Callers may pass an empty member or come before there is a view; both are ignored.
    if (!view_ || !member) return;
    Shown().SetPlayerData(member);
    // Refreshed whoever the member is, because the host's button depends on how many are ready.
    Shown().UpdateGachaButton();
}

void Control::ShowCommonYesNoDialog(const char* title, const char* message, std::function<void()> yes) {
    Ask(TextTable::GetText(title), TextTable::GetText(message), "common_stop", "common_ok", std::move(yes));
}

// Entering.

void Control::Entry_Init() {
    room_->initMultiplayManager();
    // The handlers are attached before the request goes out, so that no event of the new room is
    // missed.
    SetEvent();
    Indicator::Start(true);
    const auto finished = [self = Engine::Ref<Control>(this)](const auto& me, int32_t code,
                                                              const std::string& message) {
        if (self) self->CallbackRequestCreateOrJoinRoom(me, code, message);
    };
    const Model& model = Own<Model>();
    if (model.IsOwner()) {
        MultiGachaManager::CreateRoom(model.GachaId(), model.Password(), finished);
    } else {
        // The room to join is certain to be there: IsOwner is true exactly when _actRoom is null.
        MultiGachaManager::JoinRoom(*model.argument->_actRoom, model.Password(), finished);
    }
}

// The manager outlives this screen, so its handlers only refer to it.
void Control::SetEvent() {
    const Engine::Ref<Control> self(this);
    room_->AddRecieverInstance(*this);
    room_->AddJoinEvent([self](const auto& joiner) {
        if (self) self->JoinEvent(joiner);
    });
    room_->AddLeaveEvent([self](const auto& leaver) {
        if (self) self->LeaveEvent(leaver);
    });
    // These events carry no argument, so the code is bound into each handler here. A change of
    // master counts as losing the room, with the same code as a lost connection; no guest takes
    // over as host.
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
    if (!IsIn(State::Entry)) return;  // he has lost it again, and reads why
    Indicator::Stop(true);
    if (code != 0) return Fail(code, message);
    const auto member = room_->SetUserProperty(me);
    room_->Players()[me.roomUserIndex] = member;
    // The host simply waits in None. A guest goes to Matching, where the time he takes to get
    // ready is counted.
    mode_->set(IsHost() ? State::None : State::Matching);
    // All seats are emptied first and the player's own is filled after that; the other way round
    // would wipe him out again.
    Shown().AllMemberViewWaiting();
    ShowMember(member);
    MultiGachaManager::SyncPlayerData();
}

void Control::JoinEvent(const MultiplayManager::UserInfo& joiner) {
    // Until the player has his own entry, joiners are ignored.
    if (!MultiGachaManager::GetMyUserProperty()) return;
    if (Util::Context::VibMultiRoomJoin) Engine::Vibrate();
    // The draw has begun without the newcomer, so the host puts him out by the number that came
    // with the event.
    if (IsHost() && IsPlayGachaSequence()) room_->KickByUserNo(joiner.roomUserNo);
}

void Control::LeaveEvent(const MultiplayManager::UserInfo& leaver) {
    // He is removed even when there is no view, so that the list of players stays right. The seat
    // he had is then shown as waiting, and the button follows the new count.
    const int32_t seat = room_->RemovePlayer(leaver);
    if (!view_) return;
    Shown().ShowWaitingMemberView(seat);
    Shown().UpdateGachaButton();
}

// Getting ready.

void Control::Matching_Init() { _readyAttentionTime = 0; }

void Control::Matching_Proc() {
    const auto me = MultiGachaManager::GetMyUserProperty();
    // The clock runs only while this scene is on top. A dialog over it, such as the question
    // below, makes it stand still.
    if (!me || ZLKIT::Scene::Manager::CurrentScene().get() != scene_.get()) return;
    if (MultiGachaManager::IsReady(*me)) {
        _readyAttentionTime = 0;
        return;
    }
    _readyAttentionTime += Engine::Time::Delta();
    // Past kAttention the button is told to flash on each pass. Past kPatience the clock goes back
    // to zero before the question opens, so that it isn't opened again on the next pass.
    if (_readyAttentionTime > kAttention) Shown()._roomButtonView->SetFlashReadyButton();
    if (_readyAttentionTime <= kPatience) return;
    _readyAttentionTime = 0;
    // A positive answer leads to the item dialog, as a click on ready would. Zero changes nothing,
    // and he gets the whole time again from 0. A negative one, such as -1, puts him out as
    // AutoKick. An answer that comes after Matching has ended is dropped.
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t answer) {
        if (!self || !self->IsIn(State::Matching)) return;
        if (answer > 0) self->OnClickGuestReady();
        if (answer >= 0) return;
        self->_kickType = KickType::AutoKick;
        self->mode_->set(State::Kick);
    };
    using Map::Quest::Multi::Room::Ready::Argument;
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.Ready", std::make_shared<Argument>(answered));
}

void Control::ShowItemUseDialog(const char* title, const char* message, const char* button,
                                std::function<void()> execute) {
    const auto item = MultiGachaUtil::GetUseItem(Own<Model>().GachaId());
    // Without an item for this lottery no dialog opens, and execute never runs.
    if (!item) return;
    // OnClickGuestReady passes a lambda that holds a bare this, so it may run only while the
    // control still exists.
    const auto agreed = [self = Engine::Ref<Control>(this), execute = std::move(execute)] {
        if (self) execute();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.PopupItemUseCommon",
        std::make_shared<Common::PopupItemUseCommon::Argument>(
            Common::PopupItemUseCommon::Use{.txtTitle = TextTable::GetText(title),
                                            .txtConfirm = TextTable::GetText(message),
                                            .txtUseNum = item->num,
                                            .txtBtnExecute = TextTable::GetText(button),
                                            .itemDef = item->item_id,
                                            .itemIconPath = Util::ItemUtil::GetItemImagePath(item->item_id),
                                            .execute = agreed}));
}

void Control::OnClickGuestReady() {
    ShowItemUseDialog("multigacha_guest_confirm_title", "multigacha_guest_confirm_detail", "button_btn_finish", [this] {
        // The host may have started, or the room been lost, while the dialog was open; then the
        // consent has no effect.
        if (IsIn(State::Matching)) SetOwnStatus(Status::READY);
    });
}

void Control::OnClickGuestRelease() {
    if (IsIn(State::Matching)) SetOwnStatus(Status::NONE);
}

void Control::SetOwnStatus(Status status) {
    const auto me = MultiGachaManager::GetMyUserProperty();
    if (!me) return;
    // Changed in the player's own entry and shown at once, then passed on to the others.
    me->status = static_cast<int32_t>(status);
    ShowMember(me);
    MultiGachaManager::SyncMyPlayerData();
}

// The host's tools.

void Control::OnClickMemberView(const RoomMemberView& seat) {
    const auto member = seat.PlayerData();
    // Only the host may kick, not during the draw, and neither an empty seat nor himself.
    if (!IsHost() || IsPlayGachaSequence() || !member || member->isMaster) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Ask(TextTable::GetText("common_confirm"), TextTable::GetText("multi_room_kick_msg", {member->name}), "common_stop",
        "multi_room_kick_btn", [this, member] {
            // The seat may have changed hands during the question. If the member in seat 3 has
            // left and another sits there now, the entries differ and the newcomer isn't kicked in
            // his place.
            if (IsPlayGachaSequence() || MultiGachaManager::GetMatchingPlayerByIndex(member->index) != member) return;
            // Sent before the kick, while he is still in the room to hear it.
            MultiGachaManager::SyncKickedPlayerData(*member);
            room_->Kick(member->index);
            OpenDialog(TextTable::GetText("multi_room_kick_title"),
                       TextTable::GetText("multi_room_kick_end_msg", {member->name}), {Button::Close()}, {});
        });
}

// He may lift what he hasn't lifted yet.
void Control::OnToggle() {
    RoomPassView& pass = *Shown()._roomPassView;
    // The button is masked unless a toggle is on that isn't locked yet. With the password lifted
    // earlier and near still off, both halves are true and it stays masked; switching near on
    // opens it.
    pass.SetMaskBtnRoomOpen(!(pass.IsPassOn() && !_isPassLock) && !(pass.IsNearOn() && !_isNearLock));
}

void Control::OnClickCopy() { CopyPassword(Own<Model>().Password()); }

void Control::OnClickRoomOpen() {
    AskToOpenRoom([this] { UpdateOpenRoom(); });
}

// The server is told what is left.
void Control::UpdateOpenRoom() {
    // One request at a time. The draw is tested first, because a return after the flag was set
    // would leave it set, with no answer to clear it.
    if (IsPlayGachaSequence() || std::exchange(_isOpenRoomConnect, true)) return;
    const RoomPassView& pass = *Shown()._roomPassView;
    // What was lifted before stays lifted. The choice is copied into the callback, since the
    // toggles may move while the request is under way, and the locks change only when the server
    // has agreed.
    const bool isPassLock = _isPassLock || pass.IsPassOn(), isNearLock = _isNearLock || pass.IsNearOn();
    const auto opened = [self = Engine::Ref<Control>(this), isPassLock, isNearLock](const auto& answer, int32_t,
                                                                                    const std::string&) {
        if (!self) return;
        // Cleared before the answer is looked at, so that he can try again after a failure.
        self->_isOpenRoomConnect = false;
        if (!answer || !self->view_) return;
        self->_isPassLock = isPassLock;
        self->_isNearLock = isNearLock;
        self->Shown()._roomPassView->SetMaskPasswordToggle(isPassLock);
        self->Shown()._roomPassView->SetMaskNearToggle(isNearLock);
        // Masks the button again, unless he has switched on another toggle meanwhile.
        self->OnToggle();
    };
    // A restriction is left only if the room had it and it isn't lifted. With both set and only
    // the password lifted, isPass is false and isNear is true.
    const bool isPass = !Own<Model>().Password().empty() && !isPassLock;
    const bool isNear = MultiGachaManager::IsNear() && !isNearLock;
    IVKT::Common::Connect::Request(
        Http::ActRoom::UpdateActRoomRequest::Create(room_->roomInfo().roomId, isPass, false, isNear), opened);
}

// Leaving. A guest needs nobody's permission: from then on he isn't ready, and pays nothing.

void Control::OnClickClose() {
    // This leaves None and Matching, the two states of waiting, as the ones in which closing
    // works.
    if (IsIn(State::Entry) || IsPlayGachaSequence() || IsIn(State::Leave) || IsIn(State::Kick) || IsIn(State::Error))
        return;
    if (!IsHost()) return mode_->set(State::Leave);
    AskToCloseRoom([this] {
        // If the draw began or the room was lost during the question, his yes comes too late and
        // is dropped.
        if (IsIn(State::None)) mode_->set(State::Leave);
    });
}

void Control::Leave_Init() {
    LeaveSession();
    Close();
}

void Control::Kick_Init() {
    LeaveSession();
    // _kickType starts as HostKick; running out of patience in Matching_Proc sets AutoKick, which
    // picks the other text.
    const bool isLate = _kickType == KickType::AutoKick;
    SayOut(isLate ? "multi_room_time_over_title" : "multi_starting_dialog_cutting_chara_title",
           isLate ? "multi_room_time_over_msg" : "multigacha_guest_kick");
}

void Control::Fail(int32_t code, const std::string& message) {
    // The first reason counts. A failure that arrives when the player is already on his way out
    // doesn't replace what he is being told.
    if (IsIn(State::Leave) || IsIn(State::Kick) || IsIn(State::Error)) return;
    // Kept in fields before the state changes, because Error_Init takes no arguments and reads
    // them from there.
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
