/*
 * Leads the player into a room and out of it across two servers, and keeps the table of members by
 * seat. CreateRoom asks the game server for a room, JoinRoom connects to the relay that was named
 * and enters, and OnEntered tells the game server of it or gives the room up. In the room, members
 * send records of themselves, which SetPlayerData checks against what the relay knows of the
 * sender before they reach the table. Disconnect empties the table, leaves the relay and, if asked
 * to, tells the game server.
 */
#include "multiplay/session/MultiplayManager.h"

#include <SDL2/SDL_video.h>

#include <algorithm>

#include "api/actroom/ActRoomCalls.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/store/model/StampData.h"
#include "engine/base/Parse.h"
#include "framework/net/connect/Connect.h"
#include "multiplay/relay/Reflector.h"
#include "multiplay/session/RoomRequests.h"

namespace Ivra {

namespace Define = RoomRelay::WebSocket::Define;
using namespace Http::ActRoom;
using IVKT::Common::Connect;
using RoomRelay::WebSocket::Reflector;
using Scenes::Battle::PlayerReplicationInfo;
using Util::Context;

namespace {

constexpr const char* kRoomScreen = "Ivra.Scenes.Map.Quest.Multi.Room.Control";
constexpr uint32_t kTimeOut = 60'000;

// The game server still lists the room, though nobody can enter it any more.
constexpr Define::ErrorCode closeRoomErrorList[] = {
    Define::ErrorCode::RoomIsClosed, Define::ErrorCode::NoRandomMatchFound, Define::ErrorCode::RoomDoesNotExist,
    Define::ErrorCode::RoomNameIsAlreadyExists};

// Given to `finished` when the player didn't get in. The relay counts members from 1, so -1 is
// nobody's number.
const MultiplayManager::UserInfo kNobody{.roomUserNo = -1};

}  // namespace

MultiplayManager& MultiplayManager::Instance() {
    if (!instance_) Engine::SceneObject::Create("MultiplayManager")->AddComponent<MultiplayManager>();
    // Relies on OnCreate having set instance_ by the time AddComponent returns.
    return *instance_;
}

void MultiplayManager::OnCreate() {
    // The first one made stays the instance. A second leaves the pointer alone, and for the same
    // reason OnDestroy clears it only for its owner.
    if (!instance_) instance_ = this;
    initMultiplayManager();
}

void MultiplayManager::OnDestroy() {
    if (instance_ == this) instance_ = nullptr;
}

void MultiplayManager::initMultiplayManager() {
    roomId = 0;
    players_.clear();
    reflector_ = &Reflector::Initialize(transform);
    reflector_->SetServerTimeOut(kTimeOut);
    reflector_->isForceReconnect = false;
    reflector_->GameData = [this](const auto& received) { reciever_.OnRecieveGameData(received); };
    reciever_.AllClear();
    // Finds only the receivers that are attached by now; the cast gives null for other components,
    // which are passed over.
    for (const auto& component : gameObject->Components()) {
        if (auto* receiver = dynamic_cast<IVKT::Reflector::Receiver*>(component.get())) reciever_.AddEvent(*receiver);
    }
}

// Members.

std::vector<std::shared_ptr<UserProperty>> MultiplayManager::PlayerProperties() const {
    std::vector<std::shared_ptr<UserProperty>> members;
    for (const auto& [index, member] : players_) members.push_back(member);
    return members;
}

bool MultiplayManager::IsMultiplay() const {
    // Counts the members who are ready, and one isn't enough: a host, who starts as READY, with a
    // guest who is still NONE gives 1 and so false.
    return std::ranges::count_if(players_, [](const auto& seat) {
               return seat.second && seat.second->status == static_cast<int32_t>(PlayerStatus::READY);
           }) > 1;
}

std::shared_ptr<UserProperty> MultiplayManager::SetPlayerData(const PlayerReplicationInfo& info) {
    // The record must be about its sender: number and id have to match what the relay knows of
    // him, and one marked as kicked is refused. Outside of a message, or for someone not let in,
    // the number is 0 and nothing is taken.
    const UserInfo speaker = reflector_->SpeakingMember();
    const bool isOwn = speaker.roomUserNo != 0 && info.roomUserNo == speaker.roomUserNo &&
                       info.id == speaker.gameUserNo && !info.isKicked;
    int32_t seat = SeatOf(speaker.roomUserNo);
    const bool isKnown = seat > 0;
    // A seat he already holds in the table wins, then the one the relay's client has for him, and
    // only then the one he names. So a member in seat 2 who names 3 stays in 2.
    if (!isKnown) seat = speaker.roomUserIndex > 0 ? speaker.roomUserIndex : info.index;
    // Must come before players_[seat], which would create an entry. A newcomer can't take a seat
    // that is already in the table.
    if (!isOwn || seat < 1 || seat > PlayerNum || (!isKnown && players_.contains(seat))) return nullptr;

    auto& member = players_[seat];
    if (!member) member = std::make_shared<UserProperty>();
    member->Update(info);
    // Set after Update, so that seat and host come from this side whatever the record says.
    member->index = seat;
    member->isMaster = speaker.isMaster;
    return member;
}

int32_t MultiplayManager::SeatOf(int32_t roomUserNo) const {
    const auto isHis = [roomUserNo](const auto& seat) { return seat.second && seat.second->roomUserNo == roomUserNo; };
    const auto seat = std::ranges::find_if(players_, isHis);
    // 0 stands for no seat; the seats begin at 1.
    return seat == players_.end() ? 0 : seat->first;
}

// Returns the seat that has become free, or 0. A leaver who isn't in the table is judged by the
// relay's seat: with 3 the result is 3 if that seat is empty, but 0 if another member has it.
int32_t MultiplayManager::RemovePlayer(const UserInfo& leaver) {
    const int32_t seat = SeatOf(leaver.roomUserNo);
    players_.erase(seat);
    if (seat > 0) return seat;
    return players_.contains(leaver.roomUserIndex) ? 0 : leaver.roomUserIndex;  // he hadn't told of himself yet
}

void MultiplayManager::SyncPlayerData(const UserProperty& member, bool sendDeck) {
    PlayerReplicationInfo info(member, sendDeck);
    if (sendDeck && member.deck) {
        info.equipId = member.deck->equipId;
        // The list of rooms shows the host's leader.
        if (IsMasterClient()) reflector_->SetProperty({R"({"deck_no": )" + std::to_string(member.deck->deckNo) + "}"});
    }
    SendGameData(Constants::TARGET_OTHERS, kRoomScreen, "ReceiveSyncPlayerData", info);
}

void MultiplayManager::SyncPlayers() { SendGameData(Constants::TARGET_OTHERS, kRoomScreen, "SendPlayerData"); }

// For guests only, and only once their own record is in the table; otherwise nothing is sent. The
// own record goes out ahead of the command to the others.
void MultiplayManager::SyncRoomInitInfo() {
    if (IsMasterClient()) return;
    const auto me = players_.find(myInfo().roomUserIndex);
    if (me == players_.end() || !me->second) return;
    SyncPlayerData(*me->second, true);
    SyncPlayers();
}

// Joins what the relay says of the player (seat, number, host) with what the game knows of him.
// The record is only returned, not put into the table. Without a user, id, rank and name keep
// their defaults.
std::shared_ptr<UserProperty> MultiplayManager::SetUserProperty(const UserInfo& me) const {
    auto member = std::make_shared<UserProperty>();
    member->index = me.roomUserIndex;
    member->roomUserNo = me.roomUserNo;
    member->isMaster = me.isMaster;
    if (const auto& user = Context::data().user) {
        member->id = user->user_id;
        member->rank = user->rank;
        member->name = user->name;
    }
    member->status = static_cast<int32_t>(me.isMaster ? PlayerStatus::READY : PlayerStatus::NONE);
    member->deck = Context::data().selectedUserDeck();
    member->stamps = Context::data().UserStampDeckRepository().LoadDeckAllStampIds();
    return member;
}

void MultiplayManager::UpdateUserInfoList(const std::vector<std::shared_ptr<UserProperty>>& members) {
    // An empty list is no order to forget everybody; the relay's client keeps what it has.
    if (members.empty()) return;
    std::vector<UserInfo> settled;
    for (const auto& member : members)
        settled.push_back({member->id, member->roomUserNo, member->index, member->isMaster});
    reflector_->UpdateUserInfoList(settled);
}

// The way into a room: the game server names the relay, the relay lets the player in, the game server is told.

void MultiplayManager::CreateRoom(Finished finished, RoomOrder order) {
    using Options = Scenes::Setting::PrefsManager::OptionPrefs;
    const int32_t speed =
        Scenes::Setting::PrefsManager::GetInt(Options::PERFOMANCE_SCORE, Options::DEFAULT_PERFOMANCE_SCORE, true);
    // A password that can't be read as a number goes to the game server as 0, whereas the relay
    // later gets the text itself.
    const auto request =
        CreateActRoomRequest::Create(order.questId, order.verId, order.roomLevel, order.roomType, order.element,
                                     Engine::ParseNumber<int32_t>(order.pass).value_or(0), order.is_pass_room, true,
                                     Context::data().selectedDeckNo(), order.is_library, order.isGuild, speed,
                                     order.isNear, double{locationInfo.latitude}, double{locationInfo.longitude});
    const auto enter = [self = Engine::Ref<MultiplayManager>(this), finished, order](
                           const std::shared_ptr<CreateActRoomResponse>& room, int32_t, const std::string&) {
        // The manager may be gone when the answer comes; then `finished` isn't called either.
        if (!self) return;
        if (!room) return finished(kNobody, -1, "");
        self->h3_index = room->h3_index;
        self->JoinRoom(finished, Constants::CONNECT_TYPE_CREATE, room->host, room->port, room->room_id, order.pass,
                       true);
    };
    Connect::Request(request, enter);
}

void MultiplayManager::JoinRoom(Finished finished, int32_t connectType, const std::string& host, int32_t port,
                                int64_t room, const std::string& password, bool is_create) {
    const auto& user = Context::data().user;
    const ConnectInfo connectInfo{connectType, room, user ? user->user_id : 0, !password.empty(), password};
    // Comes before Connect, which is given no address of its own.
    reflector_->SetServerAddress(host, port);
    reflector_->Connect(connectInfo, [this, connectInfo, finished, is_create](const Define::ConnectRes& connected) {
        // The screen now stays on until Disconnect allows the saver again.
        SDL_DisableScreenSaver();
        if (connected.header.resStatus != 0) return finished(kNobody, connected.header.resStatus, "");
        const auto entered = [this, connectInfo, finished](const Define::AcceptJoinRes& result) {
            OnEntered(connectInfo, result, finished);
        };
        is_create ? reflector_->CreateRoom(entered) : reflector_->AcceptJoin(entered);
    });
}

void MultiplayManager::OnEntered(const ConnectInfo& connectInfo, const Define::AcceptJoinRes& result,
                                 Finished finished) {
    // Any status but 0 means that the relay didn't let him in.
    if (const int32_t status = result.header.resStatus) {
        RemoveDisconnectEvent();  // he has lost no room: `finished` tells why he isn't in one
        Disconnect(false);
        const auto report = [finished, status] { finished(kNobody, status, ""); };
        if (std::ranges::find(closeRoomErrorList, static_cast<Define::ErrorCode>(status)) ==
            std::end(closeRoomErrorList))
            return report();
        // For these four errors the game server is told to drop its entry, and `finished` runs
        // only when that call is over. Other errors are reported at once. The id comes from
        // connectInfo, as Disconnect has emptied roomInfo_.
        return CloseRoom(connectInfo.roomId, false, true, report);
    }
    roomInfo_ = result.roomInfo;
    // He counts as in the room only when the game server has answered too. If it gives no answer,
    // `finished` gets kNobody with the code, while roomInfo_ and the relay's room stay as they are
    // until Disconnect.
    const auto request =
        JoinActRoomRequest::Create(connectInfo.roomId, connectInfo.userNo,
                                   Engine::ParseNumber<int32_t>(connectInfo.pass).value_or(0), GetTotalActiveUsers());
    const auto report = [finished, me = result.roomInfo.myInfo](const std::shared_ptr<JoinActRoomResponse>& answer,
                                                                int32_t code, const std::string& message) {
        answer ? finished(me, 0, "") : finished(kNobody, code, message);
    };
    Connect::Request(request, report, false, true);
}

// The relay is left at once: an answer that the game server never gives must not keep a member in the room.
void MultiplayManager::Disconnect(bool isSim) {
    players_.clear();
    SDL_EnableScreenSaver();
    // Takes the room out before anything else needs it: the calls below use this copy, and a
    // second Disconnect finds the id 0 and tells the game server nothing.
    const RoomInfo left = std::exchange(roomInfo_, {});
    // Read before the relay is left, so that it speaks of what had happened before this call.
    const bool isLeftAlready = left.roomId == 0 || reflector_->isForceDisconnect();
    reciever_.AllClear();
    // These three are emptied before the leaving so that it can't call them. The handlers for a
    // member's leaving, for disconnecting and for a lost connection stay.
    reflector_->ChangeMasterEvent = {};
    reflector_->JoinEvent = {};
    reflector_->ReconnectEvent = {};
    reflector_->Disconnect();
    if (isLeftAlready || !isSim) return;
    // The host's departure closes the room on the game server; a guest only reports his own.
    if (left.myInfo.isMaster) {
        CloseRoom(left.roomId, true, true);
    } else {
        Connect::Request(
            ZLKIT::HttpRequest::ActRoom::LeaveActRoomRequest::Create(left.roomId, int64_t{left.myInfo.roomUserNo}), {});
    }
}

void MultiplayManager::CloseRoom(int64_t room_id, bool is_close, bool is_sim, std::function<void()> callback) {
    // Takes any arguments, because it is called both with none and as the handler of the answer.
    // The callback therefore runs after a failed call too.
    const auto finish = [callback](const auto&...) {
        if (callback) callback();
    };
    // With is_close but without is_sim no request is made, and only the callback runs.
    if (is_close && !is_sim) return finish();
    Connect::Request(CloseActRoomRequest::Create(room_id, is_close), finish);
}

void MultiplayManager::RefuseJoin() { reflector_->RefuseJoin(); }

void MultiplayManager::PutOut(UserProperty member) {
    // `member` is a copy, so the mark doesn't reach the table.
    member.isKicked = true;
    // Sent before the kick, while he is still in the room to receive it.
    SyncPlayerData(member, false);
    KickByUserNo(member.roomUserNo);
}

// Goes from the seat to the relay's number. An empty seat gives false without asking the relay.
bool MultiplayManager::Kick(int32_t index) {
    const auto member = players_.find(index);
    return member != players_.end() && member->second && KickByUserNo(member->second->roomUserNo);
}

bool MultiplayManager::KickByUserNo(int32_t roomUserNo) { return reflector_->Kick(roomUserNo); }

// Removes those whom the relay counts but the table doesn't know: with 1, 2 and 5 on the relay and
// 1 and 2 in the table, 5 goes. The table must therefore hold everyone who is to stay.
void MultiplayManager::KickLatecomers() {
    reflector_->GetRoomInfo([this](const Define::GetRoomInfoRes& room) {
        for (const UserInfo& member : room.roomInfo.memberInfo) {
            if (SeatOf(member.roomUserNo) == 0) KickByUserNo(member.roomUserNo);
        }
    });
}

int32_t MultiplayManager::GetTotalActiveRooms() const { return reflector_->GetTotalActiveRooms(); }
int32_t MultiplayManager::GetTotalActiveUsers() const { return reflector_->GetTotalActiveUsers(); }
int32_t MultiplayManager::GetPlayerCount() const { return reflector_->GetPlayerCount(); }
int32_t MultiplayManager::Speaker() const { return reflector_->Speaker(); }
bool MultiplayManager::IsHostSpeaking() const { return reflector_->IsHostSpeaking(); }

void MultiplayManager::SendText(int32_t target, std::string text) {
    reflector_->SendGameData(target, {std::move(text), ""});
}

// There is one handler for each event, and a new one replaces the old. Those for joining and for a
// change of host are emptied by Disconnect and have to be added again for the next room.
void MultiplayManager::AddJoinEvent(MemberHandler handler) { reflector_->JoinEvent = std::move(handler); }
void MultiplayManager::AddLeaveEvent(MemberHandler handler) { reflector_->LeaveEvent = std::move(handler); }
void MultiplayManager::AddChangeMasterEvent(Handler handler) { reflector_->ChangeMasterEvent = std::move(handler); }
void MultiplayManager::AddDisconnectEvent(Handler handler) { reflector_->DisconnectEvent = std::move(handler); }
void MultiplayManager::AddTerminateEvent(Handler handler) { reflector_->TerminateEvent = std::move(handler); }

}  // namespace Ivra
