/*
 * Talks to a relay in JSON commands over a web socket. Connect opens the socket, Send turns a
 * command into JSON and compresses it when asked to, and OnFrame drains the socket's events and
 * hands messages to Receive. Receive looks at the command number and passes the result to the
 * callback stored for that request, or to an event. Callbacks and events therefore run inside
 * OnFrame, and no answer arrives unless it is called.
 */
#include "multiplay/relay/FrameworkReflector.h"

#include "engine/base/Digest.h"
#include "engine/reflect/Json.h"
#include "multiplay/relay/Commands.h"

namespace ZLKIT::WebSocket {

using namespace Define;
using namespace RoomRelay::WebSocket::Define;
using Common::Json::Data;
using Common::Json::DataPtr;

namespace {

// 16 << 20 is 16,777,216 bytes, or 16 MiB. It is the limit given to Inflate, so that a short
// compressed message can't unfold without bound.
constexpr size_t kLongestMessage = 16u << 20;

// What a message has under these names; nothing it lacks is an error.
DataPtr Part(const DataPtr& node, std::string_view name) { return node ? node->Find(name) : nullptr; }
// A missing part reads as 0, just like a part that holds 0. Receive therefore looks for "cmd"
// itself before it reads the number.
int64_t Number(const DataPtr& node, std::string_view name) {
    const DataPtr part = Part(node, name);
    return part ? part->Long() : 0;
}

Define::UserInfo ReadUser(const DataPtr& node) {
    // Filled by position, so the order must stay that of the fields in UserInfo. A null node, as
    // when "my_info" is missing, gives a user of zeros who isn't master.
    return {static_cast<int32_t>(Number(node, "room_user_no")), static_cast<int32_t>(Number(node, "room_user_index")),
            Number(node, "isMaster") != 0};
}

Define::RoomInfo ReadRoom(const DataPtr& node) {
    Define::RoomInfo room{Number(node, "room_id"), Number(node, "is_open") != 0, Number(node, "is_pass_lock") != 0,
                          ReadUser(Part(node, "my_info"))};
    if (const DataPtr members = Part(node, "member_info")) {
        for (const DataPtr& member : members->List()) room.memberInfo.push_back(ReadUser(member));
    }
    return room;
}

Define::GameData ReadData(const DataPtr& node) {
    Define::GameData data;
    if (const DataPtr text = Part(node, "text")) data.textData = text->String();
    // Bytes travel as base64 inside the JSON. Text that doesn't decode leaves binData empty and
    // doesn't spoil the rest of the message.
    if (const DataPtr bytes = Part(node, "bin")) data.binData = Engine::FromBase64(bytes->String()).value_or("");
    return data;
}

// The text as a value in an address.
std::string Escape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        // ASCII digits and letters pass as they are; any other byte becomes % and its hex code.
        // "a&b" turns into "a%26b", so the & can't begin a new parameter.
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        escaped += isPlain ? std::string(1, c) : '%' + Engine::ToHex({&c, 1}, true);
    }
    return escaped;
}

// Runs a copy, because the callback may make the same request again and so replace the stored
// function while it runs. The stored one isn't cleared: a further answer of the same kind calls it
// again.
template <class Result>
void Call(const Reflector::Callback<Result>& callback, const Result& result) {
    if (const auto running = callback) running(result);
}

}  // namespace

// Replacing socket_ drops the former socket together with its unread events, so no DisconnectEvent
// comes for it. The opening of the socket doesn't call the callback yet: CMD_CONNECT_RES does, or
// a close before the opening, with RES_STATUS_ERR.
void Reflector::Connect(const Define::ConnectInfo& info, Callback<Define::RoomRes> callback) {
    ConnectCallback = std::move(callback);
    // Type 1 and room 42 append "?type=1&room_id=42", so the url must come without a query of its
    // own.
    std::string address = info.url + "?type=" + std::to_string(info.type) + "&room_id=" + std::to_string(info.roomId);
    if (info.isPassLock) address += "&pass=" + Escape(info.pass);
    if (info.type == CONNECT_TYPE_RECONNECT) address += "&user_no=" + std::to_string(info.userNo);
    isOpen_ = false;
    socket_ = std::make_unique<Socket>(Socket::Order{.url = address});
}

void Reflector::OnFrame() {
    // socket_ is looked at anew on each round, since a handler called below may replace it and
    // Closed removes it.
    while (auto event = socket_ ? socket_->Next() : std::nullopt) {
        using Kind = Socket::Event::Kind;
        switch (event->kind) {
            case Kind::Opened:
                isOpen_ = true;
                break;
            case Kind::Text:
                Receive(event->bytes);
                break;
            case Kind::Binary:
                // A binary message is the same JSON, deflated. One that can't be unpacked within
                // the limit is dropped.
                if (const auto text = Engine::Inflate(event->bytes, kLongestMessage)) Receive(*text);
                break;
            case Kind::Closed:
                // Cleared before the handlers run: one of them may call Connect, and the new
                // socket must not be thrown away after that.
                socket_ = nullptr;
                if (std::exchange(isOpen_, false)) {
                    DisconnectEvent.Invoke();
                } else {
                    Call(ConnectCallback, Define::RoomRes{{0, RES_STATUS_ERR}});
                }
                break;
        }
    }
}

void Reflector::Disconnect() {
    // Only asks the socket to close. socket_ stays until OnFrame meets Closed, which then does the
    // rest.
    if (socket_) socket_->Close();
}

template <class Command>
void Reflector::Send(const Command& command) {
    // Without a socket the command is dropped quietly, and a callback stored for it gets no
    // answer.
    if (!socket_) return;
    const std::string text = Engine::ToJson(command);
    socket_->Send(!isCompress, isCompress ? Engine::Deflate(text) : text);
}

void Reflector::DisconnectReq() { Send(ReflectorCommandJson{CMD_DISCONNECT_REQ}); }
void Reflector::Ping() { Send(ReflectorCommandJson{CMD_PING_REQ}); }
void Reflector::Kick(int32_t number) { Send(KickJson{CMD_KICK_REQ, number}); }
// A request with a callback has one place for it, filled before the command goes out. Asking again
// before the answer replaces the callback, and the new one then receives both answers.
void Reflector::GetRoomInfo(Callback<Define::RoomRes> callback) {
    GetRoomInfoCallBack = std::move(callback);
    Send(ReflectorCommandJson{CMD_GET_ROOM_INFO_REQ});
}
void Reflector::AcceptJoin(Callback<Define::PlainRes> callback) {
    AcceptJoinCallBack = std::move(callback);
    Send(ReflectorCommandJson{CMD_ACCEPT_JOIN_REQ});
}
void Reflector::RefuseJoin(Callback<Define::PlainRes> callback) {
    RefuseJoinCallBack = std::move(callback);
    Send(ReflectorCommandJson{CMD_REFUSE_JOIN_REQ});
}
void Reflector::SetProperty(const Define::GameData& data, Callback<Define::PlainRes> callback) {
    SetPropertyCallBack = std::move(callback);
    Send(SetPropertyJson{CMD_SET_PROPERTY_REQ, data.textData, Engine::ToBase64(data.binData)});
}
void Reflector::SetRoomProperty(const Define::GameData& data, Callback<Define::PlainRes> callback) {
    SetRoomPropertyCallBack = std::move(callback);
    Send(SetPropertyJson{CMD_SET_ROOM_PROPERTY_REQ, data.textData, Engine::ToBase64(data.binData)});
}
void Reflector::GetProperty(const std::vector<int32_t>& numbers, Callback<Define::GetPropertyRes> callback) {
    GetPropertyCallBack = std::move(callback);
    Send(GetProperyJson{CMD_GET_PROPERTY_REQ, numbers});
}
void Reflector::SendGameData(int32_t target, const Define::GameData& data) {
    Send(GameDataJson{CMD_GAME_DATA_REQ, target, data.textData, Engine::ToBase64(data.binData)});
}

// The try spans the whole function, so a Json::Error ends the message quietly wherever it arises,
// even in a callback that runs from here.
void Reflector::Receive(const std::string& text) try {
    const DataPtr message = Data::CreateFromJsonText(text);
    const DataPtr told = Part(message, "header");
    if (!told || !Part(message, "cmd")) return;
    const Define::ResHeader header{static_cast<int32_t>(Number(told, "src_room_user_no")),
                                   static_cast<int32_t>(Number(told, "res_status"))};
    const bool isOk = header.resStatus == RES_STATUS_OK;
    const auto room = [&] { return isOk ? ReadRoom(Part(message, "room_info")) : Define::RoomInfo(); };
    const auto user = [&] { return ReadUser(Part(message, "user_info")); };
    switch (Number(message, "cmd")) {
        case CMD_CONNECT_RES: {
            const Define::RoomRes result{header, room()};
            // Set before the callback runs, so that it can read them. A failed answer leaves the
            // former values.
            if (isOk) {
                roomId = result.roomInfo.roomId;
                roomUserNo = result.roomInfo.myInfo.roomUserNo;
            }
            return Call(ConnectCallback, result);
        }
        case CMD_GAME_DATA_RES:
            return GameData.Invoke({header, isOk ? ReadData(Part(message, "data")) : Define::GameData()});
        case CMD_GET_ROOM_INFO_RES:
            return Call(GetRoomInfoCallBack, {header, room()});
        case CMD_SET_PROPERTY_RES:
            return Call(SetPropertyCallBack, {header});
        case CMD_SET_ROOM_PROPERTY_RES:
            return Call(SetRoomPropertyCallBack, {header});
        case CMD_GET_PROPERTY_RES: {
            Define::GetPropertyRes result{header};
            if (const DataPtr list = isOk ? Part(message, "p_list") : nullptr) {
                for (const DataPtr& item : list->List())
                    result.propertys.push_back(
                        {static_cast<int32_t>(Number(item, "no")), ReadData(Part(item, "data"))});
            }
            return Call(GetPropertyCallBack, result);
        }
        case CMD_ACCEPT_JOIN_RES:
            return Call(AcceptJoinCallBack, {header});
        case CMD_REFUSE_JOIN_RES:
            return Call(RefuseJoinCallBack, {header});
        case CMD_JOIN_EVENT:
            return JoinEvent.Invoke(user());
        case CMD_LEAVE_EVENT:
            return LeaveEvent.Invoke(user());
        case CMD_CHANGE_MASTER_EVENT:
            return ChangeMasterEvent.Invoke(user());
        default:
            return;
    }
} catch (const Common::Json::Error&) {
    // Not a message of a relay.
}

}  // namespace ZLKIT::WebSocket
