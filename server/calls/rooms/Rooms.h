#pragma once

#include "api/actroom/ActRoom.h"
#include "server/Call.h"

// A room as the list has it. Its number is that of the room; who sits in it, the relay knows.
struct ListedRoom {
    static constexpr int32_t kMostMembers = 4;

    Ivra::Http::ActRoom::ActRoom info;
    int64_t pass{};  // 0: none; friends look for the room by it, also once it is open to all
    int32_t owner{};
    int32_t guild{};  // whose members alone may enter; 0: everybody may
    bool is_near{};   // only players in its cell find it
    RECORD(ListedRoom, info, pass, owner, guild, is_near)

    bool IsOpenTo(const Player& player) const { return guild == 0 || guild == player.guild_id; }
};

// Whether a player may make this room at the relay, which only its owner may, or enter it there.
bool MayEnterRoom(Records& records, int64_t user, const std::string& room, bool isNew);
