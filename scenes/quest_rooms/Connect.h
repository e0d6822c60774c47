#pragma once

#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/requests/Connect.h"

namespace Ivra::Http::ActRoom {
struct GetActRoomListResponse;
struct UpdateActRoomResponse;
}  // namespace Ivra::Http::ActRoom

namespace Ivra::Scenes::Map::Quest::Multi {

// The calls of the quest rooms that don't go through the rooms' manager.
class Connect : public Common::Connect {
public:
    struct Search {
        int32_t quest = 0;  // 0: any
        int32_t pass = 0;
        std::vector<int32_t> levels = {-1};  // -1: any
        bool isWeakElement = false;
        bool isNear = false;
        bool isPassRoom = false;
    };
    // The callback gets nothing when the player has been told of an error.
    static void RequestGetActRoomList(const Search& search, Callback<Http::ActRoom::GetActRoomListResponse> callback);
    // Who may find the player's own room from now on.
    static void RequestUpdateActRoom(int64_t roomId, bool is_pass_room, bool is_guild, bool is_gps,
                                     Callback<Http::ActRoom::UpdateActRoomResponse> callback);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
