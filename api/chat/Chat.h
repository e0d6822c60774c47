#pragma once

#include "api/actroom/ActRoom.h"
#include "api/base/Record.h"

// The guilds' chat, on a server of its own. The game server gives the key to it (ChatEntry), the chat server lets the
// client in with that key (ChatStart), and one call then both reads and writes (Chat).

namespace Ivra::Http::Chat {

struct ChatEntryResponse : Response {
    std::string key;
    RECORD(ChatEntryResponse, key)
};

struct ChatEntryRequest : Call<ChatEntryRequest, ChatEntryResponse> {
    static constexpr CallSettings call{.path = "chat/ChatEntry.do", .timeout = 5};
};

struct SCChatRoom {
    std::string category;
    std::string room_id;
    std::string name;
    int32_t say{};
    int32_t channel{};
    RECORD(SCChatRoom, category, room_id, name, say, channel)
};

struct ChatStartResponse : Response {
    std::vector<std::shared_ptr<SCChatRoom>> room;
    RECORD(ChatStartResponse, room)
};

struct ChatStartRequest : Call<ChatStartRequest, ChatStartResponse> {
    static constexpr CallSettings call{
        .path = "chat/ChatStart.do", .server = "chat", .key = RequestKey::BuiltIn, .timeout = 5};
    std::string key;
    FORM_FIELDS(key)
};

// A message. `msg_type`: 0 and 1 of a player, 2 his invitation to a room, 3 and 4 of the system; 4 takes the place of
// what the same sender said before.
struct SCChatData {
    int64_t uid{};
    std::string category;
    int32_t user_public_id{};
    std::string user_name;
    int32_t user_icon{};  // a card
    std::string msg;
    int64_t msg_ts{};  // in milliseconds since 1970
    int32_t msg_type{};
    int64_t msg_value{};                          // the room's id
    std::shared_ptr<ActRoom::ActRoom> room_data;  // nullptr: the room is closed
    RECORD(SCChatData, uid, category, user_public_id, user_name, user_icon, msg, msg_ts, msg_type, msg_value, room_data)
};

struct ChatResponse : Response {
    std::vector<std::shared_ptr<SCChatData>> chat;  // oldest first
    int32_t interval{};                             // seconds until the client asks again
    int32_t channel{};
    std::vector<int64_t> del_id_list;
    RECORD(ChatResponse, chat, interval, channel, del_id_list)
};

struct ChatRequest : Call<ChatRequest, ChatResponse> {
    static constexpr CallSettings call{.path = "chat/Chat.do", .server = "chat", .timeout = 5};
    std::string category;  // "wc"
    int32_t channel{};     // -1
    std::string message;
    int32_t msg_type{};  // 0 only asks, 1 says `message`, 2 invites to the room `msg_value`
    int64_t msg_value{};
    int64_t req_time{};  // of the newest message that the client has; 0: all are wanted
    bool is_update{};    // the player's profile has changed since
    FORM_FIELDS(category, channel, message, msg_type, msg_value, req_time, is_update)
};

}  // namespace Ivra::Http::Chat
