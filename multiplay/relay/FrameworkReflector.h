/*
 * Declares a relay client that lives as a component, and the data that it hands out. Requests
 * leave at once as commands and are answered later through their callbacks, while the events tell
 * of what other members do and of a lost connection. Both come from OnFrame, which has nothing to
 * read until Connect has made a socket.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "framework/core/state/Singleton.h"
#include "framework/net/json/Data.h"
#include "multiplay/relay/Define.h"
#include "multiplay/relay/Socket.h"

namespace ZLKIT::WebSocket {

namespace Define {

using RoomRelay::WebSocket::Define::GameData;
using RoomRelay::WebSocket::Define::GameDataRes;
using RoomRelay::WebSocket::Define::GetPropertyRes;
using RoomRelay::WebSocket::Define::PlainRes;
using RoomRelay::WebSocket::Define::Property;
using RoomRelay::WebSocket::Define::ResHeader;

// The commands are those of the rooms' other client, the targets are not.
struct Constants : RoomRelay::WebSocket::Define::Constants {
    // These hide constants of the same names in the base, so inside Reflector the values given
    // here count.
    static constexpr int32_t TARGET_ALL = 1;
    static constexpr int32_t TARGET_OTHERS = 2;
    static constexpr int32_t TARGET_MASTER = 3;
};

// userNo is sent only with CONNECT_TYPE_RECONNECT, and pass only when isPassLock is set.
struct ConnectInfo {
    int32_t type = 0;
    std::string url;  // the relay's; begins with wss://
    int64_t roomId = 0;
    int32_t userNo = 0;
    bool isPassLock = false;
    std::string pass;
};

struct UserInfo {
    int32_t roomUserNo = 0;
    int32_t roomUserIndex = 0;
    bool isMaster = false;
};

// ReadRoom fills the first four fields by position, so their order matters and a new field belongs
// at the end.
struct RoomInfo {
    int64_t roomId = 0;
    bool isOpen = false;
    bool isPassLock = false;
    UserInfo myInfo;
    std::vector<UserInfo> memberInfo;
};

// Unless header.resStatus is RES_STATUS_OK, roomInfo has just its default values.
struct RoomRes {
    ResHeader header;
    RoomInfo roomInfo;
};

}  // namespace Define

// The framework's own client of a relay that does more by itself: it makes rooms, seats their members and keeps the
// lists, and this side only asks and is told. The game's rooms don't use it; they have RoomRelay::WebSocket::Reflector.
class Reflector : public Engine::Component, public Define::Constants {
public:
    template <class Result>
    using Callback = std::function<void(const Result&)>;

    void Connect(const Define::ConnectInfo& connectInfo, Callback<Define::RoomRes> callback);
    void Disconnect();
    void DisconnectReq();
    void GetRoomInfo(Callback<Define::RoomRes> callback);
    void AcceptJoin(Callback<Define::PlainRes> callback);
    void RefuseJoin(Callback<Define::PlainRes> callback);
    void SetProperty(const Define::GameData& data, Callback<Define::PlainRes> callback = {});
    void SetRoomProperty(const Define::GameData& data, Callback<Define::PlainRes> callback = {});
    void GetProperty(const std::vector<int32_t>& numbers, Callback<Define::GetPropertyRes> callback);
    void Kick(int32_t roomUserNo);
    void Ping();
    void SendGameData(int32_t target, const Define::GameData& data);

    Engine::Event<const Define::UserInfo&> JoinEvent;
    Engine::Event<const Define::UserInfo&> LeaveEvent;
    Engine::Event<const Define::UserInfo&> ChangeMasterEvent;
    // Inside the class this name hides the type, which is why the methods write Define::GameData.
    Engine::Event<const Define::GameDataRes&> GameData;
    // Invoked when a connection that had opened is closed; a failed attempt goes to the callback
    // of Connect instead.
    Engine::Event<> DisconnectEvent;

    // This and roomUserNo are set by a successful CMD_CONNECT_RES and keep their values after a
    // disconnect.
    int64_t roomId = 0;
    int32_t roomUserNo = 0;
    // Concerns outgoing commands alone; incoming ones are unpacked according to the kind of
    // message they came in.
    bool isCompress = false;

protected:
    void OnFrame() override;

private:
    template <class Command>
    void Send(const Command& command);
    void Receive(const std::string& text);

    // Null before the first Connect and again once Closed has been handled.
    std::unique_ptr<Socket> socket_;
    bool isOpen_ = false;
    Callback<Define::RoomRes> ConnectCallback, GetRoomInfoCallBack;
    Callback<Define::PlainRes> AcceptJoinCallBack, RefuseJoinCallBack, SetPropertyCallBack, SetRoomPropertyCallBack;
    Callback<Define::GetPropertyRes> GetPropertyCallBack;
};

}  // namespace ZLKIT::WebSocket
