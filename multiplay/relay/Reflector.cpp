/*
 * Builds a room with seats and a host on top of a plainer room server, with the members themselves
 * doing part of a relay's work. Connect leads to FinishConnect, then CreateRoom or AcceptJoin
 * enters a room and CalcJoinRoom settles the place in it. A guest asks the host, whose AdmitGuest
 * picks a seat and returns the member list; OnAdmitted stores it and tells the others. OnFrame
 * drives all waiting and passes server events to Handle, which gives members' commands to Receive.
 * mUserInfoList holds who sits where, while numbers, presence and the host are checked against the
 * server's room.
 */
#include "multiplay/relay/Reflector.h"

#include <algorithm>
#include <utility>

#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/frame/Time.h"
#include "engine/reflect/Json.h"
#include "framework/net/http/Manager.h"
#include "framework/net/json/Data.h"
#include "multiplay/relay/Commands.h"

namespace RoomRelay::WebSocket {

using namespace Define;
using Common::Json::Data;
using Common::Json::DataPtr;

namespace {

// In seconds, like the clock that OnFrame reads.
constexpr double kRetryInterval = 1;
constexpr int32_t kSeats = Reflector::ROOM_RELAY_ROOM_SETTING_MAX_PLAYER;
constexpr size_t kLongestMessage = 16u << 20;
// The name of a call tells the receiver how to read its payload: plain JSON under kText, the same
// JSON deflated under kBinary. Sender and receiver must agree on both names.
constexpr const char* kText = "OnTextMessage";
constexpr const char* kBinary = "OnBinaryMessage";

// Calls a handler that is called once. It may set a new one.
template <class Result>
void CallOnce(Reflector::Callback<Result>& callback, const Result& result) {
    if (const auto handler = std::exchange(callback, {})) handler(result);
}

// type_identity_t keeps the arguments out of the deduction, so the handler alone fixes the types
// and a caller can pass a braced list such as {Header()}.
template <class... Arguments>
void Call(const std::function<void(Arguments...)>& handler, const std::type_identity_t<Arguments>&... arguments) {
    // A copy: what it does may replace the handler that is running.
    if (const auto running = handler) running(arguments...);
}

// The JSON text that a property is given as; empty when there is none.
std::string PropertyText(const GameData& data) {
    // Text wins when both are given. Bytes count only without text and must be deflated text; if
    // they don't unpack, the result is empty and SetProperty reports RES_STATUS_ERR.
    if (!data.textData.empty() || data.binData.empty()) return data.textData;
    return Engine::Inflate(data.binData, kLongestMessage).value_or("");
}

void Log(const std::string& message) { Engine::Log::Info("[RoomRelayReflector] " + message); }

}  // namespace

// Takes the reflector found under the parent or makes one there. Without a parent there is no
// search, so each such call makes a new object. Reset follows in both cases, so handlers must be
// set after this call.
Reflector& Reflector::Initialize(Engine::Transform* parent) {
    auto* reflector = parent ? parent->gameObject->GetComponentInChildren<Reflector>(true) : nullptr;
    if (!reflector) {
        reflector = Engine::SceneObject::Create(ROOM_RELAY_OBJ_NAME, parent)->AddComponent<Reflector>();
    }
    reflector->Reset();
    return *reflector;
}

void Reflector::Reset() {
    server_.Disconnect();
    JoinEvent = LeaveEvent = {};
    ChangeMasterEvent = DisconnectEvent = TerminateEvent = {};
    GameData = {};
    ReconnectEvent = ReconnectCallBack = {};
    GetRoomCustomParamCallBack = {};
    GetPlayerCustomParamCallBack = {};
    ForgetSession();
    bResumeReconnect = false;
}

// Connect runs this too, even in the middle of a Reconnect. ReconnectCallBack and the event
// handlers must therefore stay out of it; Reset clears those. isCompress falls back to false here,
// so a value set before Connect doesn't outlast it.
void Reflector::ForgetSession() {
    ConnectCallback = AcceptJoinCallBack = {};
    bSelectDisconnect = bForceDisconnect = isCompress = false;
    mConnectInfo = {};
    mUserInfoList.clear();
    mNewHostUserInfo = {};
    gameUserNo = roomId = 0;
    roomUserNo = roomUserIndex = kHostRoomUserNo = 0;
}

// An empty host or a port of 0 or less keeps the value that is already there.
void Reflector::SetServerAddress(const std::string& host, int32_t port) {
    if (!host.empty()) address_.host = host;
    if (port > 0) address_.port = port;
}

// The same span serves the connection and the wait for a room: StartWait turns connectWait into a
// deadline, 5000 becoming 5.0 seconds from now.
void Reflector::SetServerTimeOut(uint32_t milliseconds) {
    address_.connectWait = address_.keepAlive = std::chrono::milliseconds(milliseconds);
}

// What the client itself knows of its place.

int32_t Reflector::OwnNumber() const { return IsInRoom() ? server_.CurrentRoom()->me : 0; }

bool Reflector::IsHost() const { return IsInRoom() && server_.CurrentRoom()->host == server_.CurrentRoom()->me; }

// With both flags set the client's own Disconnect is under way. Transmit and Receive then stop at
// once, whatever the server still reports about the room.
bool Reflector::IsConnectedInRoom() const {
    return server_.IsConnected() && IsInRoom() && !(bSelectDisconnect && bForceDisconnect);
}

int32_t Reflector::GetTotalActiveRooms() const { return server_.IsConnected() ? GetPlayerCount() : -1; }
int32_t Reflector::GetTotalActiveUsers() const { return server_.IsConnected() ? server_.Clients() : -1; }
int32_t Reflector::GetPlayerCount() const {
    return IsInRoom() ? static_cast<int32_t>(server_.CurrentRoom()->players.size()) : 0;
}

// Works for any member, not just oneself. An unknown number gives an otherwise default record, so
// the caller can't tell from roomUserNo whether the member is known.
UserInfo Reflector::MakeMyUserInfoFromRoomRelay(int32_t number) const {
    const auto known = mUserInfoList.find(number);
    UserInfo member = known == mUserInfoList.end() ? UserInfo() : known->second;
    member.roomUserNo = number;
    return member;
}

RoomInfo Reflector::MakeRoomInfoFromRoomRelay() const {
    // Before a room is entered, the answer rests on what Connect was given.
    if (!IsInRoom()) return {mConnectInfo.roomId, true, !mConnectInfo.pass.empty()};
    const auto& room = *server_.CurrentRoom();
    // The room's name is its id in decimal, as CreateRoom and AcceptJoin write it: "42" reads back
    // as 42, and a name that isn't a number as 0.
    RoomInfo info{Engine::ParseNumber<int64_t>(room.name).value_or(0), room.isOpen, room.hasPassword,
                  MakeMyUserInfoFromRoomRelay(room.me)};
    for (const auto& [number, player] : room.players) {
        // One's own record is already in the field before, so the member list has the others only.
        if (number != room.me) info.memberInfo.push_back(MakeMyUserInfoFromRoomRelay(number));
    }
    return info;
}

// Meant for use inside a GameData handler, since Receive sets speaker_ just for that time. The
// user comes from the server's player, the seat from the member list and the mastery from the
// room's host. A speaker missing from either list gives an empty record.
UserInfo Reflector::SpeakingMember() const {
    if (!IsInRoom() || !mUserInfoList.contains(speaker_)) return {};
    const auto& room = *server_.CurrentRoom();
    const auto player = room.players.find(speaker_);
    if (player == room.players.end()) return {};
    return {player->second.user, speaker_, mUserInfoList.at(speaker_).roomUserIndex, speaker_ == room.host};
}

// What goes out as "user_info". Receive on the other side compares the first two values with the
// server's and drops the message if they differ.
UserInfo Reflector::OwnRecord() const { return {gameUserNo, OwnNumber(), roomUserIndex, IsHost()}; }

void Reflector::GetRoomInfo(const Callback<GetRoomInfoRes>& callback) const {
    if (callback) callback({Header(), MakeRoomInfoFromRoomRelay()});
}

// The road into a room.

void Reflector::Connect(const ConnectInfo& connectInfo, Callback<ConnectRes> callback) {
    const ConnectInfo info = connectInfo;  // may be the one that is forgotten now
    server_.Disconnect();
    ForgetSession();
    // Set after ForgetSession, which would clear both the callback and mConnectInfo.
    ConnectCallback = std::move(callback);
    mConnectInfo = info;
    address_.session = ZLKIT::Http::Manager::SessionID;
    attempts_ = 1;
    StartWait();
    server_.Connect(address_);
}

// One deadline serves whatever is awaited now. Connect, CreateRoom and AcceptJoin each start it
// afresh; a repeated attempt to connect doesn't, so all attempts share one span.
void Reflector::StartWait() {
    waitEndsAt_ = Engine::Time::UnscaledNow() + std::chrono::duration<double>(address_.connectWait).count();
}

void Reflector::OnFrame() {
    const double now = Engine::Time::UnscaledNow();
    // nextAttemptAt_ of 0 means that no attempt is planned. Without a ConnectCallback nobody waits
    // any more, and a planned attempt isn't made.
    if (ConnectCallback && nextAttemptAt_ > 0 && now >= nextAttemptAt_) {
        nextAttemptAt_ = 0;
        ++attempts_;
        server_.Connect(address_);
    }
    while (const auto event = server_.Next()) Handle(*event);
    // Checked after the events, so an answer that arrives in the last frame still counts. Once the
    // callbacks are spent, a deadline in the past has no effect.
    if (now < waitEndsAt_) return;
    if (ConnectCallback) {
        server_.Disconnect();
        FinishConnect(static_cast<int32_t>(DisconnectCause::ExceptionOnConnect));
    } else if (AcceptJoinCallBack) {
        SendAcceptJoinCallBackFaild(static_cast<int32_t>(DisconnectCause::ExceptionOnConnect));
    }
}

// A failure just answers the callback. On success the public numbers are set first, because the
// callback may read them or go straight on to CreateRoom or AcceptJoin.
void Reflector::FinishConnect(int32_t status) {
    if (status != RES_STATUS_OK) return CallOnce(ConnectCallback, {{0, status}});
    roomId = mConnectInfo.roomId;
    gameUserNo = mConnectInfo.userNo;
    roomUserNo = OwnNumber();
    CallOnce(ConnectCallback, {Header(), MakeRoomInfoFromRoomRelay()});
}

// The callback is answered later, from Handle or the deadline in OnFrame, unless the client is in
// a room already; then CalcJoinRoom follows at once.
void Reflector::CreateRoom(Callback<AcceptJoinRes> callback) {
    AcceptJoinCallBack = std::move(callback);
    StartWait();
    if (IsInRoom()) return CalcJoinRoom(true);
    server_.Create(std::to_string(mConnectInfo.roomId), kSeats, mConnectInfo.pass);
}

void Reflector::AcceptJoin(Callback<AcceptJoinRes> callback) {
    AcceptJoinCallBack = std::move(callback);
    StartWait();
    if (IsInRoom()) return CalcJoinRoom(false);
    server_.Enter(std::to_string(mConnectInfo.roomId), mConnectInfo.pass);
}

// The creator takes seat 1 and enters himself as master. He, or whoever is host, is in without
// asking. Any other member has entered the server's room but not yet the game's, and
// AcceptJoinCallBack stays set until the host's CMD_ACCEPT_JOIN_RES or the deadline.
void Reflector::CalcJoinRoom(bool isCreator) {
    roomId = mConnectInfo.roomId;
    gameUserNo = mConnectInfo.userNo;
    roomUserNo = OwnNumber();
    if (isCreator) {
        roomUserIndex = 1;
        mUserInfoList[roomUserNo] = {gameUserNo, roomUserNo, 1, true};
        kHostRoomUserNo = roomUserNo;
    }
    if (isCreator || IsHost()) {
        CallOnce(AcceptJoinCallBack, {Header(), MakeRoomInfoFromRoomRelay()});
        SendToGroup(UserInfoJson{CMD_JOIN_EVENT, TARGET_OTHERS, Engine::ToJson(OwnRecord())}, TARGET_OTHERS);
    } else {
        SendToGroup(UserInfoJson{CMD_ACCEPT_JOIN_REQ, TARGET_MASTER, Engine::ToJson(OwnRecord())}, TARGET_MASTER);
    }
}

void Reflector::SendAcceptJoinCallBackFaild(int32_t code) { CallOnce(AcceptJoinCallBack, {{0, code}}); }

// Connects and joins again with the stored mConnectInfo. Leaving by oneself empties that, so there
// is then no room to return to and the call fails at once. Each of the two steps has its own
// deadline, and whichever fails ends in FailReconnect.
void Reflector::Reconnect(Callback<ReconnectRes> callback) {
    ReconnectCallBack = std::move(callback);
    if (mConnectInfo.roomId == 0) return FailReconnect();
    Connect(mConnectInfo, [this](const ConnectRes& connected) {
        if (connected.header.resStatus != RES_STATUS_OK) return FailReconnect();
        AcceptJoin([this](const AcceptJoinRes& entered) {
            if (entered.header.resStatus != RES_STATUS_OK) return FailReconnect();
            CallOnce(ReconnectCallBack, {Header(), mConnectInfo});
        });
    });
}

void Reflector::FailReconnect() { CallOnce(ReconnectCallBack, {{0, RES_STATUS_ERR}}); }

// A pause only notes that a guest was in a room; the return is tried when the pause ends or when
// the loss is noticed in OnDisconnected. The host isn't brought back.
void Reflector::OnPause(bool isPaused) {
    if (!isPaused) {
        ResumeReconnect();
    } else if (isForceReconnect && roomUserNo != kHostRoomUserNo && server_.IsConnected() && IsInRoom()) {
        bResumeReconnect = true;
    }
}

bool Reflector::ResumeReconnect() {
    // The note is spent on the first call, whatever comes of it, so a pause leads to one return at
    // most. True tells OnDisconnected that a return is under way and TerminateEvent must wait.
    if (!std::exchange(bResumeReconnect, false)) return false;
    if (!isForceReconnect || roomUserNo == kHostRoomUserNo || server_.IsConnected()) return false;
    Log("Resume!");
    Reconnect([this](const ReconnectRes& result) { Call(ReconnectEvent, result); });
    return true;
}

// What the server of the rooms tells.

void Reflector::Handle(const Event& event) {
    using Kind = Event::Kind;
    switch (event.kind) {
        case Kind::Connected:
            return FinishConnect(RES_STATUS_OK);
        case Kind::Disconnected:
            if (!ConnectCallback) return OnDisconnected();
            // A relay that isn't there may be starting; one that declines has its reasons.
            if (event.number == RES_STATUS_OK && attempts_ < ROOM_RELAY_CONNECT_RETRY) {
                // attempts_ counts the first Connect as 1. Were ROOM_RELAY_CONNECT_RETRY 3, there
                // would be two more attempts, a second after each loss, provided that the deadline
                // in OnFrame doesn't come first.
                nextAttemptAt_ = Engine::Time::UnscaledNow() + kRetryInterval;
            } else {
                FinishConnect(static_cast<int32_t>(event.number == RES_STATUS_OK
                                                       ? DisconnectCause::ExceptionOnConnect
                                                       : DisconnectCause::DisconnectedByServer));
            }
            return;
        case Kind::Created:
            return CalcJoinRoom(true);
        case Kind::Entered:
            return CalcJoinRoom(false);
        case Kind::Refused:
            return SendAcceptJoinCallBackFaild(event.number);
        case Kind::Out:
            // Being out of the room ends the connection as well; the rest is as for a lost one.
            server_.Disconnect();
            return OnDisconnected();
        case Kind::Left:
            return OnPlayerLeft(event.player);
        case Kind::HostChanged: {
            // Only notes the new host. CalcChangeHost announces him, after a player has left or at
            // the new host's own command.
            const auto host = mUserInfoList.find(event.number);
            if (host != mUserInfoList.end() && event.number != kHostRoomUserNo) mNewHostUserInfo = host->second;
            // The host has gone before he let this guest in.
            if (AcceptJoinCallBack) SendAcceptJoinCallBackFaild(static_cast<int32_t>(ErrorCode::RoomDoesNotExist));
            return;
        }
        case Kind::RoomDescribed:
            return Call(GetRoomCustomParamCallBack, {Header()});
        case Kind::PlayerDescribed:
            return GetProperty({event.number}, GetPlayerCustomParamCallBack);
        case Kind::Call: {
            // event.number is the sender as the server names him, which Receive holds the
            // message's own claims against.
            const auto text = event.text == kText     ? event.payload
                              : event.text == kBinary ? Engine::Inflate(event.payload, kLongestMessage).value_or("")
                                                      : "";
            return Receive(text, event.number);
        }
    }
}

void Reflector::OnDisconnected() {
    // A join under way gets its failure through its callback, and TerminateEvent isn't called in
    // addition.
    if (AcceptJoinCallBack)
        return SendAcceptJoinCallBackFaild(static_cast<int32_t>(DisconnectCause::ExceptionOnConnect));
    // ResumeReconnect stands last because it acts: it must not start a return when the client
    // itself has closed the connection.
    if (bSelectDisconnect || bForceDisconnect || ResumeReconnect()) return;
    Log("Force Disconnect");
    Call(TerminateEvent);
}

void Reflector::OnPlayerLeft(const RoomServer::Player& player) {
    if (!IsConnectedInRoom()) return;
    if (mUserInfoList.contains(player.number)) CalcLeaveRoom(MakeMyUserInfoFromRoomRelay(player.number));
    // IsInRoom is asked again, since a LeaveEvent handler may have left the room. If CalcLeaveRoom
    // has announced the new host already, the noted one is gone and nothing happens twice.
    CalcChangeHost(IsInRoom());
}

// Serves a server's notice, a member's own CMD_LEAVE_EVENT and LeaveRoom. The member must be a
// copy and not a reference into mUserInfoList, because his entry is erased before the handler is
// told.
void Reflector::CalcLeaveRoom(const UserInfo& member) {
    if (member.roomUserNo == roomUserNo) return CalcDisconnectServer();
    if (member.isMaster) {
        Log("Close Room");
        Call(LeaveEvent, member);
        return CalcChangeHost(true);
    }
    mUserInfoList.erase(member.roomUserNo);
    Call(LeaveEvent, member);
    if (!IsHost() || !server_.CurrentRoom()->players.contains(member.roomUserNo)) return;
    // He has said that he leaves, and is still there.
    std::vector<UserInfo> others;
    for (const auto& [number, other] : mUserInfoList) others.push_back(other);
    // The leaver receives the remaining members in the order of their seats. His client answers
    // CMD_DISCONNECT_RES with CalcDisconnectServer.
    std::ranges::stable_sort(others, {}, &UserInfo::roomUserIndex);
    UserListJson command{CMD_DISCONNECT_RES, member.roomUserNo};
    for (const UserInfo& other : others) command.user_list.push_back(Engine::ToJson(other));
    SendToMember(command, member.roomUserNo);
}

// Acts once for each noted host: the exchange takes the note away, and a roomUserNo of 0 means
// that there is none.
void Reflector::CalcChangeHost(bool isActive) {
    if (!isActive || mNewHostUserInfo.roomUserNo == 0) return;
    const UserInfo host = std::exchange(mNewHostUserInfo, {});
    Log("CHANGE_MASTER_EVENT!!");
    // Runs before kHostRoomUserNo changes, so a handler still finds the former host there.
    Call(ChangeMasterEvent);
    kHostRoomUserNo = host.roomUserNo;
}

// Leaving.

void Reflector::Disconnect() {
    bSelectDisconnect = true;
    CalcDisconnectServer();
}

void Reflector::LeaveRoom() {
    // OwnRecord bears the client's own number, by which CalcLeaveRoom knows that it is to
    // disconnect.
    if (IsInRoom()) CalcLeaveRoom(OwnRecord());
}

void Reflector::CalcDisconnectServer() {
    // Read before bForceDisconnect is set, because after a Disconnect both flags together would
    // make it false and Leave would be skipped.
    const bool wasInRoom = IsConnectedInRoom();
    if (wasInRoom) server_.Leave();
    if (server_.IsConnected()) bForceDisconnect = true;
    server_.Disconnect();
    ConnectCallback = AcceptJoinCallBack = {};  // nobody waits for them any more
    CalcChangeHost(wasInRoom);
    // Emptied before the handler runs, so that a Connect made there keeps its own data. From here
    // on Reconnect has no room to return to.
    mConnectInfo = {};
    // Taken out before it is called: a second disconnect, even one made by the handler itself,
    // doesn't report again.
    if (const auto handler = std::exchange(DisconnectEvent, {})) handler();
}

void Reflector::RefuseJoin(Callback<RefuseJoinRes> callback) {
    if (IsInRoom()) server_.Close();
    // Answers at once, whether or not there was a room to close.
    if (callback) callback({Header()});
}

// True means that the server was asked to remove a present member other than oneself.
bool Reflector::Kick(int32_t number) {
    if (!IsInRoom() || number == OwnNumber() || !server_.CurrentRoom()->players.contains(number)) return false;
    server_.Remove(number);
    return true;
}

// Commands between members.

void Reflector::SendGameData(int32_t target, const Define::GameData& data) {
    SendToGroup(GameDataJson{CMD_GAME_DATA_REQ, target, data.textData, Engine::ToBase64(data.binData)}, target);
}

template <class Command>
void Reflector::SendToGroup(const Command& command, int32_t target) {
    Transmit(Engine::ToJson(command), target, 0);
}

template <class Command>
void Reflector::SendToMember(const Command& command, int32_t number) {
    // A member who has gone meanwhile is passed over quietly.
    if (IsInRoom() && server_.CurrentRoom()->players.contains(number)) Transmit(Engine::ToJson(command), 0, number);
}

// A number of 0 addresses the target group, any other a single member.
void Reflector::Transmit(std::string text, int32_t target, int32_t number) {
    if (!IsConnectedInRoom()) return;
    // A message to oneself doesn't travel; it goes through the same checks in Receive as one from
    // outside.
    if (number == OwnNumber()) return Receive(text, number);
    server_.Call(isCompress ? kBinary : kText, target, number, isCompress ? Engine::Deflate(text) : text);
}

// Reads and checks the whole message before acting on it, so a bad one changes nothing. The
// server's sender number decides who speaks. The try ends before the commands, so errors in
// handlers aren't taken for bad JSON.
void Reflector::Receive(const std::string& text, int32_t sender) {
    if (!IsConnectedInRoom()) return;
    const auto& room = *server_.CurrentRoom();
    // Kept as a plain value; the handlers called below may leave the room that it was read from.
    const bool isFromHost = sender == room.host;
    const auto player = room.players.find(sender);
    if (player == room.players.end()) return;

    int32_t command = 0;
    Define::GameData data;
    UserInfo speaker;
    std::vector<UserInfo> members;
    try {
        const DataPtr message = Data::CreateFromJsonText(text);
        const DataPtr number = message ? message->Find("cmd") : nullptr;
        if (!number) return;
        command = number->Int();
        if (const DataPtr value = message->Find("text")) data.textData = value->String();
        if (const DataPtr value = message->Find("bin")) {
            auto bytes = Engine::FromBase64(value->String());
            if (!bytes) return;
            data.binData = std::move(*bytes);
        }
        if (const DataPtr value = message->Find("user_info")) {
            const auto record = Data::ToObject<UserInfo>(value);
            // The record must name the sender's own room number and the user that the server knows
            // him as, or the message is dropped.
            if (!record || record->roomUserNo != sender || record->gameUserNo != player->second.user) return;
            speaker = *record;
            // What the message says of mastery is overwritten by what the server says.
            speaker.isMaster = isFromHost;
            if (!SitsWhereHeSays(speaker)) return;
        }
        if (const DataPtr value = message->Find("user_list")) {
            for (const DataPtr& item : value->List()) {
                const auto record = Data::ToObject<UserInfo>(item);
                if (!record) return;
                members.push_back(*record);
            }
        }
    } catch (const Common::Json::Error&) {
        return;
    }

    switch (command) {
        case CMD_GAME_DATA_REQ:
        case CMD_GAME_DATA_RES: {
            // Names the speaker for SpeakingMember while the handler runs. The former value is put
            // back, so that a message handled within another doesn't lose the outer speaker.
            const int32_t before = std::exchange(speaker_, sender);
            Call(GameData, {Header(), std::move(data)});
            speaker_ = before;
            return;
        }
        case CMD_ACCEPT_JOIN_REQ:
            // A roomUserNo of 0 means that the message had no "user_info"; the commands below that
            // need a speaker ask the same.
            if (IsHost() && speaker.roomUserNo != 0) AdmitGuest(speaker);
            return;
        case CMD_ACCEPT_JOIN_RES:
            // An answer that comes after the deadline finds no callback and is ignored.
            if (isFromHost && AcceptJoinCallBack) OnAdmitted(std::move(members));
            return;
        case CMD_DISCONNECT_RES:
            if (isFromHost) CalcDisconnectServer();
            return;
        case CMD_KICK_REQ:
        case CMD_KICK_RES:
            if (isFromHost) Disconnect();
            return;
        case CMD_JOIN_EVENT:
            if (speaker.roomUserNo == 0) return;
            // Stored before the event, so that the handler finds the newcomer in the room info.
            mUserInfoList[sender] = speaker;
            return Call(JoinEvent, speaker);
        case CMD_LEAVE_EVENT:
            if (speaker.roomUserNo != 0) CalcLeaveRoom(speaker);
            return;
        case CMD_CHANGE_MASTER_EVENT:
            if (speaker.roomUserNo == 0 || !isFromHost) return;
            mNewHostUserInfo = speaker;
            return CalcChangeHost(true);
        default:
            return;
    }
}

// A member's seat is the one that he is known to have. A newcomer names his own, which must be free.
bool Reflector::SitsWhereHeSays(UserInfo& member) const {
    // With seat 3 on record, a member who says 5 is set back to 3. A newcomer may say 0, which
    // asks for a seat, or 2 if nobody has it; if 2 is taken, Receive drops his message.
    const int32_t seat = MakeMyUserInfoFromRoomRelay(member.roomUserNo).roomUserIndex;
    if (seat > 0) member.roomUserIndex = seat;
    return seat > 0 || member.roomUserIndex == 0 || std::ranges::none_of(mUserInfoList, [&member](const auto& known) {
               return known.second.roomUserIndex == member.roomUserIndex;
           });
}

void Reflector::AdmitGuest(const UserInfo& guest) {
    // The lookup adds an empty record for a new guest, recognised by its roomUserNo of 0. A guest
    // who asks again keeps his seat and just gets the list once more.
    UserInfo& member = mUserInfoList[guest.roomUserNo];
    if (member.roomUserNo == 0) {
        int32_t seat = 1;
        // Looks for the lowest free seat, counting from 1: with 1, 2 and 4 taken the guest gets 3.
        const auto isTaken = [&](const auto& known) { return known.second.roomUserIndex == seat; };
        while (seat <= kSeats && std::ranges::any_of(mUserInfoList, isTaken)) ++seat;
        member = guest;
        member.roomUserIndex = seat;
    }
    UserListJson answer{CMD_ACCEPT_JOIN_RES, guest.roomUserNo};
    // The list includes the guest himself, which is how he learns his seat.
    for (const auto& [number, known] : mUserInfoList) answer.user_list.push_back(Engine::ToJson(known));
    SendToMember(answer, guest.roomUserNo);
}

// Replaces the guest's list with the host's and takes over his own seat and the host's number from
// it.
void Reflector::OnAdmitted(std::vector<UserInfo> members) {
    mUserInfoList.clear();
    for (const UserInfo& member : members) {
        // Who left just now may be among them; his seat is free.
        if (!server_.CurrentRoom()->players.contains(member.roomUserNo)) continue;
        mUserInfoList[member.roomUserNo] = member;
        if (member.roomUserNo == OwnNumber()) roomUserIndex = member.roomUserIndex;
        if (member.isMaster) kHostRoomUserNo = member.roomUserNo;
    }
    CallOnce(AcceptJoinCallBack, {Header(), MakeRoomInfoFromRoomRelay()});
    // Sent only now, because the record carries the seat that the host has just given.
    SendToGroup(UserInfoJson{CMD_JOIN_EVENT, TARGET_OTHERS, Engine::ToJson(OwnRecord())}, TARGET_OTHERS);
}

// Members are matched by gameUserNo. An entry that isn't among the given ones keeps its user but
// loses number, seat and mastery; nobody is added or removed.
void Reflector::UpdateUserInfoList(const std::vector<UserInfo>& members) {
    for (auto& [number, known] : mUserInfoList) {
        const auto member = std::ranges::find(members, known.gameUserNo, &UserInfo::gameUserNo);
        const UserInfo settled = member == members.end() ? UserInfo() : *member;
        known = {known.gameUserNo, settled.roomUserNo, settled.roomUserIndex, settled.isMaster};
    }
}

// What members and the room tell of themselves.

void Reflector::SetProperty(const Define::GameData& data, const Callback<SetPropertyRes>& callback) {
    const std::string text = PropertyText(data);
    if (!text.empty()) server_.DescribePlayer(text);
    // The status tells whether there was a text to give. It doesn't wait for the server, and says
    // nothing of what became of the text there.
    if (callback) callback({Header(text.empty() ? RES_STATUS_ERR : RES_STATUS_OK)});
}

void Reflector::SetRoomProperty(const Define::GameData& data, const Callback<SetPropertyRes>& callback) {
    const std::string text = PropertyText(data);
    if (!text.empty() && IsInRoom()) server_.DescribeRoom(text);
    if (callback) callback({Header(text.empty() ? RES_STATUS_ERR : RES_STATUS_OK)});
}

void Reflector::GetProperty(const std::vector<int32_t>& numbers, const Callback<GetPropertyRes>& callback) const {
    if (!callback) return;
    GetPropertyRes result{Header()};
    for (const int32_t number : numbers) {
        // There is one entry for each number asked for, in the same order. Its data stays empty
        // when the client is in no room or the player isn't there.
        Property& property = result.propertys.emplace_back(Property{number});
        if (!IsInRoom()) continue;
        const auto& players = server_.CurrentRoom()->players;
        if (const auto player = players.find(number); player != players.end())
            property.data.binData = player->second.properties;
    }
    // The reference may be to GetPlayerCustomParamCallBack, which the handler can replace while it
    // runs; hence the copy.
    const auto running = callback;
    running(result);
}

}  // namespace RoomRelay::WebSocket
