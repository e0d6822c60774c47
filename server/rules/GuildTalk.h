#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/Call.h"

// What was said in a guild, by the guild's number.
struct GuildTalk {
    enum Type : int32_t { Poll, Said, Invitation, OfSystem };  // as in api/chat/Chat.h

    struct Message {
        int64_t uid{};
        int32_t user_id{};
        int32_t type{};
        std::string text;
        int64_t room{};  // of an invitation
        int64_t ts{};
        RECORD(Message, uid, user_id, type, text, room, ts)
    };

    std::vector<Message> messages;  // oldest first; no two of the same time
    int32_t line{};                 // how much the invented members have said
    int64_t next_line_ts{};
    RECORD(GuildTalk, messages, line, next_line_ts)

    // Invented members have talked on meanwhile.
    static GuildTalk& Of(Call& call, int64_t guild);
    // At this moment. Invented members soon answer what a player says.
    void Add(Call& call, int32_t user, Type type, const std::string& text, int64_t room = 0);

private:
    void Add(Call& call, Message message);
};
