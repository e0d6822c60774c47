#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "multiplay/relay/Define.h"
#include "multiplay/relay/RoomServer.h"

namespace RoomRelay::WebSocket {

// The relay's client: through it two to four players share a room. On top of what the server of the rooms does, it lets
// guests in, numbers their seats, keeps the table of the members, and carries the game's messages.
//
// Members talk to each other in numbered commands, which could come from anyone. Each speaks only for himself: what a
// command says of another member, or orders without being the host's, is dropped.
class Reflector : public Engine::Component, public Define::Constants {
public:
    template <class Result>
    using Callback = std::function<void(const Result&)>;
    using Handler = std::function<void()>;

    static constexpr const char* ROOM_RELAY_OBJ_NAME = "RoomRelayReflector";
    static constexpr int32_t ROOM_RELAY_CONNECT_RETRY = 5;
    static constexpr int32_t ROOM_RELAY_ROOM_SETTING_MAX_PLAYER = 4;

    // The client below this object, made at the first call; without a connection, members and handlers.
    static Reflector& Initialize(Engine::Transform* parent);

    // Where the relay is; an empty host or a port below 1 keeps the old one.
    void SetServerAddress(const std::string& host, int32_t port);
    const std::string& GetServerAddress() const { return address_.host; }
    int32_t GetServerPort() const { return address_.port; }
    // How long the relay may be silent, when it is connected to and afterwards.
    void SetServerTimeOut(uint32_t milliseconds);

    // The road into a room: Connect, then CreateRoom or AcceptJoin. Every failure is reported, a silent relay's after
    // the time-out. Connect forgets everything about the room before.
    void Connect(const Define::ConnectInfo& connectInfo, Callback<Define::ConnectRes> callback);
    void CreateRoom(Callback<Define::AcceptJoinRes> callback);
    void AcceptJoin(Callback<Define::AcceptJoinRes> callback);
    // Connects and enters again as before.
    void Reconnect(Callback<Define::ReconnectRes> callback);
    // Leaves the room and the relay.
    void Disconnect();
    void DisconnectReq() { Disconnect(); }
    void LeaveRoom();

    void RefuseJoin(Callback<Define::RefuseJoinRes> callback = {});
    // False when no other member has that number.
    bool Kick(int32_t roomUserNo);
    void GetRoomInfo(const Callback<Define::GetRoomInfoRes>& callback) const;
    void SendGameData(int32_t target, const Define::GameData& data);

    // What members and the room tell of themselves: the members of a JSON object, given as text or deflated.
    void SetProperty(const Define::GameData& data, const Callback<Define::SetPropertyRes>& callback = {});
    void SetRoomProperty(const Define::GameData& data, const Callback<Define::SetPropertyRes>& callback = {});
    void GetProperty(const std::vector<int32_t>& roomUserNos, const Callback<Define::GetPropertyRes>& callback) const;

    // Takes over seats and hosts as the game has settled them.
    void UpdateUserInfoList(const std::vector<Define::UserInfo>& members);

    // Without a connection the first two are -1.
    int32_t GetTotalActiveRooms() const;  // players in this room
    int32_t GetTotalActiveUsers() const;  // clients of the relay
    int32_t GetPlayerCount() const;

    Callback<Define::UserInfo> JoinEvent;
    Callback<Define::UserInfo> LeaveEvent;
    Handler ChangeMasterEvent;
    Callback<Define::GameDataRes> GameData;
    Handler DisconnectEvent;  // after Disconnect, or when the host has removed this member; called once
    Handler TerminateEvent;   // the connection is lost
    Callback<Define::ReconnectRes> ReconnectEvent;  // a guest whose application had been paused is back, or isn't
    Callback<Define::SetPropertyRes> GetRoomCustomParamCallBack;
    Callback<Define::GetPropertyRes> GetPlayerCustomParamCallBack;

    int64_t gameUserNo = 0;
    int64_t roomId = 0;
    int32_t roomUserNo = 0;
    int32_t roomUserIndex = 0;
    bool isCompress = false;
    bool isForceReconnect = true;  // a guest may come back by himself after a pause
    bool isForceDisconnect() const { return bForceDisconnect; }
    // Who sent the message that is being handled; 0 outside of one.
    int32_t Speaker() const { return speaker_; }
    // The same member as the relay and this side know him, whatever he says. Nobody, unless he was let in.
    Define::UserInfo SpeakingMember() const;
    bool IsHostSpeaking() const { return speaker_ != 0 && IsInRoom() && speaker_ == server_.CurrentRoom()->host; }

protected:
    void OnFrame() override;
    void OnPause(bool isPaused) override;

private:
    using Event = RoomServer::Event;

    void Reset();
    void ForgetSession();
    bool IsInRoom() const { return server_.CurrentRoom().has_value(); }
    bool IsConnectedInRoom() const;
    bool IsHost() const;
    int32_t OwnNumber() const;
    Define::ResHeader Header(int32_t status = 0) const { return {OwnNumber(), status}; }

    void StartWait();
    void Handle(const Event& event);
    void OnDisconnected();
    void FinishConnect(int32_t status);
    void CalcJoinRoom(bool isCreator);
    void SendAcceptJoinCallBackFaild(int32_t code);
    void FailReconnect();
    bool ResumeReconnect();

    void OnPlayerLeft(const RoomServer::Player& player);
    void CalcLeaveRoom(const Define::UserInfo& member);
    void CalcChangeHost(bool isActive);
    void CalcDisconnectServer();

    void Receive(const std::string& text, int32_t sender);
    bool SitsWhereHeSays(Define::UserInfo& member) const;
    void AdmitGuest(const Define::UserInfo& guest);
    void OnAdmitted(std::vector<Define::UserInfo> members);

    Define::UserInfo MakeMyUserInfoFromRoomRelay(int32_t number) const;
    Define::RoomInfo MakeRoomInfoFromRoomRelay() const;
    Define::UserInfo OwnRecord() const;
    template <class Command>
    void SendToGroup(const Command& command, int32_t target);
    template <class Command>
    void SendToMember(const Command& command, int32_t number);
    void Transmit(std::string text, int32_t target, int32_t number);

    RoomServer server_;
    RoomServer::Address address_;

    Callback<Define::ConnectRes> ConnectCallback;
    Callback<Define::AcceptJoinRes> AcceptJoinCallBack;
    Callback<Define::ReconnectRes> ReconnectCallBack;

    Define::ConnectInfo mConnectInfo;
    bool bSelectDisconnect = false;
    bool bForceDisconnect = false;
    bool bResumeReconnect = false;
    std::map<int32_t, Define::UserInfo> mUserInfoList;  // by their numbers
    Define::UserInfo mNewHostUserInfo;                  // who becomes host when the old one's departure is told
    int32_t kHostRoomUserNo = 0;

    int32_t attempts_ = 0;      // to connect, so far
    double nextAttemptAt_ = 0;  // 0: none is to follow yet
    double waitEndsAt_ = 0;     // for an answer to Connect, CreateRoom or AcceptJoin
    int32_t speaker_ = 0;
};

}  // namespace RoomRelay::WebSocket
