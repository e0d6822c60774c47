#pragma once

#include "api/actroom/ActRoom.h"
#include "server/Call.h"

// A room as the list has it. Its number is that of the room; who sits in it, the relay knows.
struct ListedRoom {
    Ivra::Http::ActRoom::ActRoom info;
    int64_t pass{};  // 0: none
    int32_t owner{};
    RECORD(ListedRoom, info, pass, owner)
};
