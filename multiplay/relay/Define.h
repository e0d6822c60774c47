#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// What the relay's client reports, and the numbers of its commands.
namespace RoomRelay::WebSocket::Define {

// A member as all members know him.
struct UserInfo {
    int64_t gameUserNo = 0;
    int32_t roomUserNo = 0;     // his number at the relay; 0: none, -1: the room couldn't be entered
    int32_t roomUserIndex = 0;  // his seat, 1 to 4; 0 until the host has let him in
    bool isMaster = false;      // hosts the room
    RECORD(UserInfo, gameUserNo, roomUserNo, roomUserIndex, isMaster)
};

struct RoomInfo {
    int64_t roomId = 0;
    bool isOpen = false;
    bool isPassLock = false;
    UserInfo myInfo;
    std::vector<UserInfo> memberInfo;  // the others
};

struct ConnectInfo {
    int32_t type = 0;  // a CONNECT_TYPE
    int64_t roomId = 0;
    int64_t userNo = 0;  // the player's id in the game
    bool isPassLock = false;
    std::string pass;
};

struct ResHeader {
    int32_t srcRoomUserNo = 0;  // the member that is told this, not the one who tells it
    int32_t resStatus = 0;      // 0 when all went well
};

struct GameData {
    std::string textData;
    std::string binData;
};

struct Property {
    int32_t room_usre_no = 0;  // whose it is
    GameData data;
};

struct RoomRes {
    ResHeader header;
    RoomInfo roomInfo;
};
using ConnectRes = RoomRes;
using GetRoomInfoRes = RoomRes;
using AcceptJoinRes = RoomRes;

struct PlainRes {
    ResHeader header;
};
using RefuseJoinRes = PlainRes;
using SetPropertyRes = PlainRes;

struct ReconnectRes {
    ResHeader header;
    ConnectInfo connectInfo;
};
struct GameDataRes {
    ResHeader header;
    GameData data;
};
struct GetPropertyRes {
    ResHeader header;
    std::vector<Property> propertys;
};

// Why a room can't be made or entered; the relay's own numbers.
enum class ErrorCode : int32_t {
    Ok = 0,
    OperationNotAllowedInCurrentState = -3,
    InvalidOperationCode = -2,
    InternalServerError = -1,
    InvalidAuthentication = 32767,
    RoomNameIsAlreadyExists = 32766,
    RoomIsFull = 32765,
    RoomIsClosed = 32764,
    NoRandomMatchFound = 32760,
    RoomDoesNotExist = 32759,
    MaxConnectionReached = 32758,
    InvalidRegion = 32757,
    CustomAuthenticationFailed = 32756,
    AuthenticationTicketExpired = 32753,
    PluginReportedError = 32752,
    PluginMismatch = 32751,
};

// Why there is no connection to the relay.
enum class DisconnectCause : int32_t { ExceptionOnConnect = 1023, Timeout = 1040, DisconnectedByServer = 1041 };

struct Constants {
    // Whom a message is for.
    static constexpr int32_t TARGET_ALL = 0;  // the sender, too
    static constexpr int32_t TARGET_OTHERS = 1;
    static constexpr int32_t TARGET_MASTER = 2;

    static constexpr int32_t CONNECT_TYPE_CREATE = 1;
    static constexpr int32_t CONNECT_TYPE_JOIN = 2;
    static constexpr int32_t CONNECT_TYPE_RECONNECT = 3;

    static constexpr int32_t RES_STATUS_OK = 0;
    static constexpr int32_t RES_STATUS_ERR = -1;
    static constexpr int32_t RES_STATUS_TIMEOUT = -2;

    static constexpr int32_t ERR_CODE_DB_ERROR = 1;
    static constexpr int32_t ERR_CODE_CONNECT_INFO_ERROR = 2;
    static constexpr int32_t ERR_CODE_CONNECT_PASS_ERROR = 3;
    static constexpr int32_t ERR_CODE_ROOM_EMPTY = 4;
    static constexpr int32_t ERR_CODE_ROOM_NOT_FOUND = 5;
    static constexpr int32_t ERR_CODE_ROOM_ALREADY_EXIST = 6;
    static constexpr int32_t ERR_CODE_ROOM_FULL = 7;
    static constexpr int32_t ERR_CODE_USER_ALREADY_EXIST = 8;

    static constexpr int32_t CMD_CONNECT_REQ = 1;
    static constexpr int32_t CMD_CONNECT_RES = 2;
    static constexpr int32_t CMD_GAME_DATA_REQ = 3;
    static constexpr int32_t CMD_GAME_DATA_RES = 4;
    static constexpr int32_t CMD_GET_ROOM_INFO_REQ = 5;
    static constexpr int32_t CMD_GET_ROOM_INFO_RES = 6;
    static constexpr int32_t CMD_SET_PROPERTY_REQ = 7;
    static constexpr int32_t CMD_SET_PROPERTY_RES = 8;
    static constexpr int32_t CMD_SET_ROOM_PROPERTY_REQ = 9;
    static constexpr int32_t CMD_SET_ROOM_PROPERTY_RES = 10;
    static constexpr int32_t CMD_GET_PROPERTY_REQ = 11;
    static constexpr int32_t CMD_GET_PROPERTY_RES = 12;
    static constexpr int32_t CMD_ACCEPT_JOIN_REQ = 13;
    static constexpr int32_t CMD_ACCEPT_JOIN_RES = 14;
    static constexpr int32_t CMD_REFUSE_JOIN_REQ = 15;
    static constexpr int32_t CMD_REFUSE_JOIN_RES = 16;
    static constexpr int32_t CMD_DISCONNECT_REQ = 17;
    static constexpr int32_t CMD_DISCONNECT_RES = 18;
    static constexpr int32_t CMD_KICK_REQ = 19;
    static constexpr int32_t CMD_KICK_RES = 20;
    static constexpr int32_t CMD_PING_REQ = 21;
    static constexpr int32_t CMD_PING_RES = 22;
    static constexpr int32_t CMD_JOIN_EVENT = 501;
    static constexpr int32_t CMD_LEAVE_EVENT = 502;
    static constexpr int32_t CMD_CHANGE_MASTER_EVENT = 503;
};

}  // namespace RoomRelay::WebSocket::Define
