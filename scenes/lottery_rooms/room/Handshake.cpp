// What the members of a lottery's room tell each other, and how they come to a common draw:
//
//   host   starts a session at the game server     ReceiveGachaSessionId          to the others
//   guest  joins it there                          ReceiveGuestJoined             to the host
//   host   all have joined: confirms, all pay      ReceivePlayGacha               to the others
//   guest                                          ReceiveGuestDone               to the host
//   host                                           ReceivePlayerChangeGachaScene  to that guest, who goes
//
// The host goes last. Whoever has paid gets to his draw, whatever becomes of the room.

#include <algorithm>

#include "api/user/User.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/lottery_rooms/room/Scene.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

using IVKT::Scene::UI::Indicator;
using Status = MultiplayManager::PlayerStatus;

namespace {

// Seconds that a silent member is waited for: until all have joined, and once some have paid.
constexpr float kTimeToJoin = 20, WAIT_TIME = 300;

}  // namespace

// Members' own data.

void Control::ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info) {
    if (IsPutOut(info) && !IsPlayGachaSequence()) {
        _kickType = KickType::HostKick;
        return mode_->set(State::Kick);
    }
    const auto member = room_->SetPlayerData(info);
    if (!member) return;
    if (member->status != static_cast<int32_t>(Status::READY)) member->status = static_cast<int32_t>(Status::NONE);
    ShowMember(member);
}

bool Control::IsSpeaking(int64_t userId) const {
    for (const auto& [seat, member] : room_->Players()) {
        if (member->roomUserNo == room_->Speaker()) return member->id == userId;
    }
    return false;
}

// The host starts.

std::map<int32_t, int32_t> Control::CopyMatchingPlayers() const {
    std::map<int32_t, int32_t> members;
    for (const auto& [seat, member] : room_->Players()) members[member->roomUserNo] = member->status;
    return members;
}

void Control::OnClickGachaStart() {
    if (!IsIn(State::None) || MultiGachaManager::CountReadyMatchingPlayer() < 2) return;
    _saveMatchingPlayers = CopyMatchingPlayers();
    CheckLessMember();
}

void Control::CheckLessMember() {
    if (_saveMatchingPlayers.size() >= MultiGachaManager::MULTI_PLAYER_COUNT) return CheckNoReadyMember();
    ShowCommonYesNoDialog("multigacha_host_confirm_not_limit_title", "multigacha_host_confirm_not_limit_detail",
                          [this] { CheckNoReadyMember(); });
}

void Control::CheckNoReadyMember() {
    const auto ready = static_cast<size_t>(MultiGachaManager::CountReadyMatchingPlayer());
    if (ready >= room_->Players().size()) return CheckLessTicket();
    ShowCommonYesNoDialog("common_confirm", "multigacha_host_nofull_guest", [this] { CheckLessTicket(); });
}

void Control::CheckLessTicket() {
    ShowItemUseDialog("multigacha_host_confirm_title", "multigacha_host_confirm_detail", "gacha_dialog.ok", [this] {
        if (!IsIn(State::None)) return;
        if (_saveMatchingPlayers == CopyMatchingPlayers()) return mode_->set(State::EntryHost);
        OpenDialog(ZLKIT::Text::Manager::GetText("multigacha_host_error_noready"),
                   ZLKIT::Text::Manager::GetText("multigacha_host_error_noready_detail"),
                   {Common::Dialog::Button::Close()}, {});
    });
}

void Control::EntryHost_Init() {
    Indicator::Start(true);
    _waitTimer = 0;
    room_->RefuseJoin();
    const auto started = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code,
                                                             const std::string& message) {
        if (!self || !self->IsIn(State::EntryHost)) return;
        answer ? self->CallbackStartMultiGachaSession(*answer) : self->Fail(code, message);
    };
    MultiGachaUtil::RequestStartMultiGachaSession(Own<Model>().GachaId(), room_->roomInfo().roomId,
                                                  MultiGachaManager::GetOtherUserIds(), started);
}

void Control::CallbackStartMultiGachaSession(const Http::MultiGacha::StartMultiGachaSessionResponse& answer) {
    if (answer.lineup_list.empty()) return Fail(0, ZLKIT::Text::Manager::GetText("multigacha_error_empty"));
    _gachaSessionId = answer.gacha_session_id;
    _multiGachaLineups = answer.lineup_list;
    MultiGachaManager::SendGuestGachaSessionId(_gachaSessionId);
}

// Whether these are all the guests who were ready at the start and are still in the room.
bool Control::HaveAll(const std::set<int32_t>& members) const {
    return std::ranges::all_of(room_->Players(), [&](const auto& seat) {
        const int32_t number = seat.second->roomUserNo;
        const auto saved = _saveMatchingPlayers.find(number);
        const bool wasReady =
            saved != _saveMatchingPlayers.end() && saved->second == static_cast<int32_t>(Status::READY);
        return !wasReady || seat.second->isMaster || members.contains(number);
    });
}

void Control::EntryHost_Proc() {
    if (_gachaSessionId == 0) return;
    _waitTimer += Engine::Time::Delta();
    if (HaveAll(joined_) && !joined_.empty()) return mode_->set(State::Confirm);
    // Nobody pays for a common draw that he would make alone.
    if (HaveAll(joined_)) return Fail(0, ZLKIT::Text::Manager::GetText("multigacha_host_error_alone"));
    if (_waitTimer > kTimeToJoin) LeaveSilentBehind();
}

void Control::LeaveSilentBehind() {
    for (const auto& member : room_->PlayerProperties()) {
        if (member->isMaster || joined_.contains(member->roomUserNo)) continue;
        MultiGachaManager::SyncKickedPlayerData(*member);
        room_->Kick(member->index);
        room_->Players().erase(member->index);
    }
}

void Control::ReceiveGachaSessionId(int32_t gachaSessionId) {
    if (!IsIn(State::Matching) || !room_->IsHostSpeaking()) return;
    const auto me = MultiGachaManager::GetMyUserProperty();
    if (!me || !MultiGachaManager::IsReady(*me)) return Fail(RoomIsGone);
    _gachaSessionId = gachaSessionId;
    mode_->set(State::EntryGuest);
}

void Control::EntryGuest_Init() {
    Indicator::Start(true);
    const auto joined = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code,
                                                            const std::string& message) {
        if (!self || !self->IsIn(State::EntryGuest)) return;
        answer ? self->CallbackJoinMultiGachaSession(*answer) : self->Fail(code, message);
    };
    MultiGachaUtil::RequestJoinMultiGachaSession(MultiGachaManager::GetMatchingHostUserId(), _gachaSessionId, joined);
}

void Control::CallbackJoinMultiGachaSession(const Http::MultiGacha::JoinMultiGachaSessionResponse& answer) {
    if (answer.lineup_list.empty()) return Fail(0, ZLKIT::Text::Manager::GetText("multigacha_error_empty"));
    _multiGachaLineups = answer.lineup_list;
    MultiGachaManager::SendMasterGuestJoined(repository->user->user_id);
}

void Control::ReceiveGuestJoined(int64_t userId) {
    if (IsHost() && IsSpeaking(userId)) joined_.insert(room_->Speaker());
}

// All pay.

void Control::Confirm_Init() {
    _waitTimer = 0;
    if (!IsHost()) {
        isPaid_ = true;
        return MultiGachaManager::SendMasterGuestDone(repository->user->user_id);
    }
    const auto confirmed = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code,
                                                               const std::string& message) {
        if (self) answer ? self->CallbackConfirmMultiGacha() : self->Fail(code, message);
    };
    MultiGachaUtil::RequestConfirmMultiGacha(_gachaSessionId, confirmed);
}

void Control::CallbackConfirmMultiGacha() {
    isPaid_ = true;
    MultiGachaManager::SendGuestPlayGacha();
}

void Control::ReceivePlayGacha() {
    if (IsIn(State::EntryGuest) && room_->IsHostSpeaking()) mode_->set(State::Confirm);
}

void Control::ReceiveGuestDone(int64_t userId) {
    if (!IsHost() || !IsSpeaking(userId)) return;
    done_.insert(room_->Speaker());
    MultiGachaManager::SendPlayerChangeGachaScene(userId);
}

void Control::ReceivePlayerChangeGachaScene(int64_t userId) {
    if (isPaid_ && room_->IsHostSpeaking() && userId == repository->user->user_id) EnterDraw();
}

void Control::Confirm_Proc() {
    if (!isPaid_) return;
    _waitTimer += Engine::Time::Delta();
    if (isRoomLost_ || _waitTimer > WAIT_TIME || (IsHost() && HaveAll(done_))) EnterDraw();
}

void Control::EnterDraw() {
    mode_->set(State::None);
    isPaid_ = false;  // once
    LeaveSession();
    MultiGachaUtil::ChangeMultiGachaSummonScene(_gachaSessionId, _multiGachaLineups);
}

// The room has gone, or this member is out of it.

void Control::OnRoomLost(int32_t code) {
    if (IsIn(State::Confirm)) {
        isRoomLost_ = true;  // what counts now is the game server
    } else if (IsIn(State::EntryGuest) && !_multiGachaLineups.empty()) {
        AskWhetherPaid(code);
    } else {
        Fail(code);
    }
}

// The host may have confirmed before he went. A session lets nobody in any more but those who have paid.
void Control::AskWhetherPaid(int32_t code) {
    const int32_t host = MultiGachaManager::GetMatchingHostUserId();
    LeaveSession();
    const auto answered = [self = Engine::Ref<Control>(this), code](const auto& answer, int32_t, const std::string&) {
        if (self) answer ? self->EnterDraw() : self->Fail(code);
    };
    MultiGachaUtil::RequestJoinMultiGachaSession(host, _gachaSessionId, answered);
}

}  // namespace Ivra::Scenes::Gacha::Multi::Room
