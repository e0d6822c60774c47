/*
 * Declares the requests that create, list, leave and close rooms, each with the answer it expects.
 * A request names its answer type through `Call`, its path and timeout in `call`, and its
 * parameters in `FORM_FIELDS`; an answer lists its fields in `RECORD`. A new member has to be
 * named in the macro as well as declared.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/net/http/Call.h"

// The framework's own calls for rooms. The game has its own of the same names, which carry more, in api/actroom; it
// sends only LeaveActRoom from here.
namespace ZLKIT::HttpRequest::ActRoom {

using Http::Call;
using Http::CallSettings;
using Http::Response;

struct CreateActRoomResponse : Response {
    int64_t room_id{};
    std::string host;
    RECORD(CreateActRoomResponse, room_id, host)
};

struct CreateActRoomRequest : Call<CreateActRoomRequest, CreateActRoomResponse> {
    // Belongs to the type and not to a single request, and is not among the form fields.
    static constexpr CallSettings call{.path = "CreateActRoom.do", .timeout = 5};
    int64_t quest_id{};
    int64_t ver_id{};
    std::string pass;
    FORM_FIELDS(quest_id, ver_id, pass)
};

// One room in the answer to `GetActRoomListRequest`. It holds no `pass`, just the flag
// `is_pass_room`.
struct ActRoom {
    int64_t room_id{};
    std::string host;
    int64_t quest_id{};
    int64_t ver_id{};
    int32_t join_num{};
    bool is_pass_room{};
    RECORD(ActRoom, room_id, host, quest_id, ver_id, join_num, is_pass_room)
};

struct GetActRoomListResponse : Response {
    // The list can be absent as well as empty, and its elements are pointers, so check before
    // going through it.
    std::optional<std::vector<std::shared_ptr<ActRoom>>> room_list;
    RECORD(GetActRoomListResponse, room_list)
};

struct GetActRoomListRequest : Call<GetActRoomListRequest, GetActRoomListResponse> {
    static constexpr CallSettings call{.path = "GetActRoomList.do", .timeout = 5};
    int64_t quest_id{};
    int64_t ver_id{};
    FORM_FIELDS(quest_id, ver_id)
};

struct LeaveActRoomResponse : Response {
    int64_t room_id{};
    int32_t join_num{};
    RECORD(LeaveActRoomResponse, room_id, join_num)
};

// `user_no` is the member's number at the relay.
struct LeaveActRoomRequest : Call<LeaveActRoomRequest, LeaveActRoomResponse> {
    static constexpr CallSettings call{.path = "LeaveActRoom.do", .timeout = 5};
    int64_t room_id{};
    int64_t user_no{};
    FORM_FIELDS(room_id, user_no)
};

struct CloseActRoomResponse : Response {
    int64_t room_id{};
    RECORD(CloseActRoomResponse, room_id)
};

struct CloseActRoomRequest : Call<CloseActRoomRequest, CloseActRoomResponse> {
    static constexpr CallSettings call{.path = "CloseActRoom.do", .timeout = 5};
    int64_t room_id{};
    // The room alone is enough here, whereas leaving also takes a `user_no`.
    FORM_FIELDS(room_id)
};

}  // namespace ZLKIT::HttpRequest::ActRoom
