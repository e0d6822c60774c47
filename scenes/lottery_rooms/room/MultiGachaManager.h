#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Http::ActRoom {
struct ActRoom;
}

namespace Ivra::Scenes::Gacha::Multi::Room {

// What makes a room of the rooms' common manager a lottery's room: how it is made and entered, who of its members is
// ready, and the way in which they call each other.
class MultiGachaManager {
public:
    static constexpr int32_t MULTI_PLAYER_COUNT = MultiplayManager::PlayerNum;
    static constexpr const char* MULTI_GACHA_ROOM_CLASS = "Ivra.Scenes.Gacha.Multi.Room.Control";

    // What the player wants of his next room; it stays for the rest of the run.
    static inline bool IsPassWord = false;
    static inline std::string Password;  // four digits, as players type them; empty for none
    static inline bool IsNear = false;


    static void CreateRoom(int32_t gachaId, MultiplayManager::Finished callback);
    static void JoinRoom(const Http::ActRoom::ActRoom& room, const std::string& password,
                         MultiplayManager::Finished callback);

    static MultiplayManager::Members& MatchingPlayers() { return MultiplayManager::Instance().Players(); }
    static UserProperty* GetMyUserProperty();  // nullptr outside a room
    static bool IsReady(const UserProperty& member);
    static int32_t CountReadyMatchingPlayer();
    // The other members who are ready.
    static std::vector<const UserProperty*> GetOthersReady();
    static int32_t GetMatchingHostUserId();  // 0 without a host

    // Tells the others of the player himself, with his deck.
    static void SyncMyPlayerData();
    template <class... Arguments>
    static void SendGameData(int32_t target, const char* method, const Arguments&... arguments) {
        MultiplayManager::Instance().SendGameData(target, MULTI_GACHA_ROOM_CLASS, method, arguments...);
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
