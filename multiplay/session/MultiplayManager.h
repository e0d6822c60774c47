#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/context/PlatformServices.h"
#include "engine/object/Component.h"
#include "multiplay/relay/Define.h"
#include "multiplay/session/PlayerReplicationInfo.h"
#include "multiplay/session/RemoteCall.h"
#include "multiplay/session/UserProperty.h"

namespace RoomRelay::WebSocket {
class Reflector;
}

namespace Ivra {

// The room in which players meet for a shared battle: makes and enters it with the game server and the relay, knows its
// members, and carries calls between them.
//
//   MultiplayManager::Instance().SendGameData(Constants::TARGET_OTHERS, "Ivra.Scenes.Battle.Control", "RpcContinue",
//   true);
class MultiplayManager : public Engine::Component {
public:
    using Constants = RoomRelay::WebSocket::Define::Constants;
    using UserInfo = RoomRelay::WebSocket::Define::UserInfo;
    using RoomInfo = RoomRelay::WebSocket::Define::RoomInfo;
    using ConnectInfo = RoomRelay::WebSocket::Define::ConnectInfo;
    using Members = std::map<int32_t, std::shared_ptr<UserProperty>>;
    enum class PlayerStatus : int32_t { NONE, UPDATE, POS_CHANGE, READY };

    static constexpr int32_t PlayerNum = 4;
    static constexpr int32_t DeckCardNum = 12;
    static constexpr int32_t TimeOver = 50000;
    static constexpr int32_t WarningOver = 30000;
    static constexpr int32_t WaitingOver = 3000;

    // The application's own; made at the first use, and alive until the end.
    static MultiplayManager& Instance();
    static const Members& PlayersOrNone() { return Instance().Players(); }

    // Room.

    // Begins anew: no room, no members, and nobody who receives calls but the battle.
    void initMultiplayManager();

    // How the entry into a room went: the player as a member, 0, and no text. On failure his number is -1, and the code
    // is the relay's or the game server's.
    using Finished = std::function<void(const UserInfo& me, int32_t code, const std::string& message)>;
    // What a new room is like.
    struct RoomOrder {
        int32_t questId = 0;
        int32_t verId = 0;
        std::string pass;  // four digits; empty for none
        int32_t roomLevel = 0;
        int32_t roomType = 0;
        int32_t element = 0;
        bool is_pass_room = false;
        bool is_library = false;
        bool isGuild = false;
        bool isNear = false;
    };
    void CreateRoom(Finished finished, RoomOrder order);
    void JoinRoom(Finished finished, int32_t connectType, const std::string& host, int32_t port, int64_t roomId,
                  const std::string& password, bool is_create);
    // Leaves the room. `isSim`: the game server is told, too.
    void Disconnect(bool isSim);
    void CloseRoom(int64_t room_id, bool is_close, bool is_sim, std::function<void()> callback = {});
    // Lets nobody in any more.
    void RefuseJoin();
    // Tells a member of a quest's room that he is out, and removes him.
    void PutOut(UserProperty member);
    // Only the host can. False when nobody has that seat.
    bool Kick(int32_t index);
    bool KickByUserNo(int32_t roomUserNo);
    // Removes those whom the relay has let in, but who haven't told of themselves yet.
    void KickLatecomers();

    const RoomInfo& roomInfo() const { return roomInfo_; }  // all 0 outside a room
    const UserInfo& myInfo() const { return roomInfo_.myInfo; }
    void SetMyInfoIndex(int32_t index) { roomInfo_.myInfo.roomUserIndex = index; }
    bool IsMasterClient() const { return roomInfo_.myInfo.isMaster; }
    int64_t roomId = 0;  // as the room's screen notes it; 0: none
    // The cell in which the room lies, for the game server; -1: not known.
    int64_t h3_index = -1;
    Util::LocationReading locationInfo;

    // How busy the relay is, for the server's statistics; -1 without a connection to it.
    int32_t GetTotalActiveRooms() const;
    int32_t GetTotalActiveUsers() const;
    int32_t GetPlayerCount() const;

    // Members.

    // By their seats; none outside a room.
    Members& Players() { return players_; }
    std::vector<std::shared_ptr<UserProperty>> PlayerProperties() const;
    // More than one member is ready.
    bool IsMultiplay() const;
    // The player himself as a member, with his deck. The caller puts him among the others.
    std::shared_ptr<UserProperty> SetUserProperty(const UserInfo& me) const;
    // Puts the member whose call is being received among the others as he tells of himself. nullptr, and nothing has
    // changed, when it isn't he of whom that tells, or the seat is another one's.
    std::shared_ptr<UserProperty> SetPlayerData(const Scenes::Battle::PlayerReplicationInfo& info);
    // He is gone. Answers the seat that is free now; 0: none.
    int32_t RemovePlayer(const UserInfo& leaver);
    void SyncPlayerData(const UserProperty& member, bool sendDeck);
    // Asks the others to tell of themselves.
    void SyncPlayers();
    void SyncRoomInitInfo();
    // After members have changed their seats.
    void UpdateUserInfoList(const std::vector<std::shared_ptr<UserProperty>>& members);

    // Calls.

    // Calls a method of a class at other members (a TARGET). Arguments are plain values, or records, which travel
    // packed.
    template <class... Arguments>
    void SendGameData(int32_t target, const std::string& className, const std::string& method,
                      const Arguments&... arguments) {
        SendText(target, IVKT::Reflector::JsonSerializer::Serialize(className, method, arguments...));
    }
    // Must be removed before it dies.
    void AddRecieverInstance(IVKT::Reflector::Receiver& receiver) { reciever_.AddEvent(receiver); }
    void RemoveRecieverInstance(const IVKT::Reflector::Receiver& receiver) { reciever_.RemoveEvent(receiver); }
    // Whose call is being received: his number at the relay, which nobody can forge. 0 outside a call.
    int32_t Speaker() const;
    bool IsHostSpeaking() const;
    bool IsMemberSpeaking() const { return SeatOf(Speaker()) > 0; }  // one who has told of himself

    // What happens to the room. Each has one handler; a new one takes the place of the old one, an empty one removes
    // it.
    using MemberHandler = std::function<void(const UserInfo&)>;
    using Handler = std::function<void()>;
    void AddJoinEvent(MemberHandler handler);
    void AddLeaveEvent(MemberHandler handler);  // he left, or lost the connection
    void AddChangeMasterEvent(Handler handler);
    void AddDisconnectEvent(Handler handler);  // this member has left; called once
    void AddTerminateEvent(Handler handler);   // the connection to the relay is lost
    void RemoveJoinEvent() { AddJoinEvent({}); }
    void RemoveLeaveEvent() { AddLeaveEvent({}); }
    void RemoveChangeMasterEvent() { AddChangeMasterEvent({}); }
    void RemoveDisconnectEvent() { AddDisconnectEvent({}); }
    void RemoveTerminateEvent() { AddTerminateEvent({}); }

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnQuit() override { Disconnect(false); }

private:
    void OnEntered(const ConnectInfo& connectInfo, const RoomRelay::WebSocket::Define::AcceptJoinRes& result,
                   Finished finished);
    void SendText(int32_t target, std::string text);
    int32_t SeatOf(int32_t roomUserNo) const;  // 0: he has none

    static inline MultiplayManager* instance_ = nullptr;

    Engine::Ref<RoomRelay::WebSocket::Reflector> reflector_;
    IVKT::Reflector::GameDataReciever reciever_;
    RoomInfo roomInfo_;
    Members players_;
};

}  // namespace Ivra
