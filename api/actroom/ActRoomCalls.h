#pragma once

#include "api/actroom/ActRoom.h"
#include "api/base/Record.h"
#include "api/card/Card.h"

// What the game server knows of the rooms; the rooms themselves are on the relay. `room_type`: 0 for a quest, 1 for a
// lottery. `spec` is the speed of the device; the place is for rooms near the player. `pass` is 0 without a password.

namespace Ivra::Http::ActRoom {

struct CreateActRoomResponse : Response {
    int64_t room_id{};
    std::string host;  // the relay that will hold the room
    int32_t port{};
    int64_t h3_index{};  // the cell of the room's place
    RECORD(CreateActRoomResponse, room_id, host, port, h3_index)
};

struct CreateActRoomRequest : Call<CreateActRoomRequest, CreateActRoomResponse> {
    static constexpr CallSettings call{.path = "CreateActRoom.do"};
    int32_t quest_id{};
    int32_t ver_id{};
    int32_t room_level{};
    int32_t room_type{};
    int32_t element{};
    int32_t pass{};
    bool is_pass_room{};
    bool is_room_relay{};
    int32_t deck_no{};
    bool is_library{};
    bool is_guild{};
    int32_t spec{};
    bool is_gps{};
    double latitude{};
    double longitude{};
    FORM_FIELDS(quest_id, ver_id, room_level, room_type, element, pass, is_pass_room, is_room_relay, deck_no,
                is_library, is_guild, spec, is_gps, latitude, longitude)
};

struct GetActRoomListResponse : Response {
    std::vector<std::shared_ptr<ActRoom>> guild_room_list;  // of the player's guild
    std::vector<std::shared_ptr<ActRoom>> room_list;        // the others
    int64_t h3_index{};
    RECORD(GetActRoomListResponse, guild_room_list, room_list, h3_index)
};

struct GetActRoomListRequest : Call<GetActRoomListRequest, GetActRoomListResponse> {
    static constexpr CallSettings call{.path = "GetActRoomList.do"};
    int32_t room_type{};
    int32_t quest_id{};
    int32_t ver_id{};
    int32_t pass{};
    std::vector<int32_t> room_level;  // -1: any
    int32_t element{};
    bool is_pass_room{};
    bool is_room_relay{};
    int32_t spec{};
    bool is_gps{};
    double latitude{};
    double longitude{};
    FORM_FIELDS(room_type, quest_id, ver_id, pass, room_level, element, is_pass_room, is_room_relay, spec, is_gps,
                latitude, longitude)
};

struct JoinActRoomResponse : Response {
    int64_t room_id{};
    int32_t join_num{};
    RECORD(JoinActRoomResponse, room_id, join_num)
};

// Tells that the relay has let the player into a room.
struct JoinActRoomRequest : Call<JoinActRoomRequest, JoinActRoomResponse> {
    static constexpr CallSettings call{.path = "JoinActRoom.do"};
    int64_t room_id{};
    int64_t user_no{};  // his number there
    int32_t pass{};
    int32_t total_users{};  // on the relay; -1 without a connection to it
    FORM_FIELDS(room_id, user_no, pass, total_users)
};

struct LeaveActRoomResponse : Response {
    int64_t room_id{};
    int32_t join_num{};
    RECORD(LeaveActRoomResponse, room_id, join_num)
};

struct LeaveActRoomRequest : Call<LeaveActRoomRequest, LeaveActRoomResponse> {
    static constexpr CallSettings call{.path = "LeaveActRoom.do"};
    int64_t room_id{};
    int64_t user_no{};
    FORM_FIELDS(room_id, user_no)
};

struct CloseActRoomResponse : Response {
    int64_t room_id{};
    RECORD(CloseActRoomResponse, room_id)
};

struct CloseActRoomRequest : Call<CloseActRoomRequest, CloseActRoomResponse> {
    static constexpr CallSettings call{.path = "CloseActRoom.do"};
    int64_t room_id{};
    bool is_close{};  // false: a guest found it gone
    FORM_FIELDS(room_id, is_close)
};

struct CreateActRoomUserResponse : Response {};

// The host tells who fights in the room. The three lists belong together, player by player.
struct CreateActRoomUserRequest : Call<CreateActRoomUserRequest, CreateActRoomUserResponse> {
    static constexpr CallSettings call{.path = "CreateActRoomUser.do"};
    int64_t room_id{};
    std::vector<int32_t> user_ids;
    std::vector<int32_t> leader_ids;  // their leaders' cards
    std::vector<int32_t> lucks;       // and luck
    int32_t team_hp{};
    FORM_FIELDS(room_id, user_ids, leader_ids, lucks, team_hp)
};

struct UpdateActRoomResponse : Response {};

// The host lets others find his room.
struct UpdateActRoomRequest : Call<UpdateActRoomRequest, UpdateActRoomResponse> {
    static constexpr CallSettings call{.path = "UpdateActRoom.do"};
    int64_t room_id{};
    bool is_pass_room{};
    bool is_guild{};
    bool is_gps{};
    FORM_FIELDS(room_id, is_pass_room, is_guild, is_gps)
};

struct GetDeckListResponse : Response {
    std::vector<std::shared_ptr<Card::Deck>> decks;
    RECORD(GetDeckListResponse, decks)
};

struct GetDeckListRequest : Call<GetDeckListRequest, GetDeckListResponse> {
    static constexpr CallSettings call{.path = "GetDeckList.do"};
    std::vector<int32_t> user_ids;
    std::vector<int32_t> deck_no_list;
    FORM_FIELDS(user_ids, deck_no_list)
};

}  // namespace Ivra::Http::ActRoom
