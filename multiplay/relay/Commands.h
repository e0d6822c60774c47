#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// The commands that travel as JSON, for both clients of a relay. `cmd` is one of Define::Constants. Bytes travel as
// Base64, member records as JSON texts of their own.
namespace RoomRelay::WebSocket::Define {

struct ReflectorCommandJson {
    int32_t cmd{};
    RECORD(ReflectorCommandJson, cmd)
};

struct GameDataJson {
    int32_t cmd{};
    int32_t target{};
    std::string text;
    std::string bin;
    RECORD(GameDataJson, cmd, target, text, bin)
};

struct SetPropertyJson {
    int32_t cmd{};
    std::string text;
    std::string bin;
    RECORD(SetPropertyJson, cmd, text, bin)
};

struct GetProperyJson {
    int32_t cmd{};
    std::vector<int32_t> req_no;
    RECORD(GetProperyJson, cmd, req_no)
};

struct KickJson {
    int32_t cmd{};
    int32_t kick_no{};
    RECORD(KickJson, cmd, kick_no)
};

struct UserInfoJson {
    int32_t cmd{};
    int32_t target{};
    std::string user_info;
    RECORD(UserInfoJson, cmd, target, user_info)
};

struct UserListJson {
    int32_t cmd{};
    int32_t target{};
    std::vector<std::string> user_list;
    RECORD(UserListJson, cmd, target, user_list)
};

}  // namespace RoomRelay::WebSocket::Define
