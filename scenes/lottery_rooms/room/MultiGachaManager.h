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
// ready, and what they tell each other. Control receives that.
class MultiGachaManager {
public:
    static constexpr int32_t MULTI_PLAYER_COUNT = MultiplayManager::PlayerNum;
    static constexpr const char* MULTI_GACHA_ROOM_CLASS = "Ivra.Scenes.Gacha.Multi.Room.Control";

    // What the player wants of his next room; it stays for the rest of the run.
    static inline bool IsPassWord = false;
    static inline std::string Password;  // four digits, as players type them; empty for none
    static void SetIsNear(bool isNear) { _isNear = isNear; }
    static bool IsNear();  // and it is known where he is

    static void CreateRoom(int32_t gachaId, const std::string& password, MultiplayManager::Finished callback);
    static void JoinRoom(const Http::ActRoom::ActRoom& room, const std::string& password,
                         MultiplayManager::Finished callback);

    using Member = std::shared_ptr<UserProperty>;
    static MultiplayManager::Members& MatchingPlayers() { return MultiplayManager::Instance().Players(); }
    static Member GetMatchingPlayerByIndex(int32_t index);  // nullptr: the seat is free
    static Member GetMyUserProperty();                      // nullptr outside a room
    static bool IsReady(const UserProperty& member);
    static int32_t CountReadyMatchingPlayer();
    // Of those who are ready, but for the player himself.
    static std::vector<int32_t> GetOtherUserIds();
    static int32_t GetMatchingHostUserId();  // 0 without a host

    // A guest who has just come tells of himself, and asks the others who they are.
    static void SyncPlayerData();
    // Tells the others of the player himself, with his deck.
    static void SyncMyPlayerData();
    // Tells a member why he has to go.
    static void SyncKickedPlayerData(const UserProperty& member);

    // The way to a common draw, in this order; see Handshake.cpp.
    static void SendGuestGachaSessionId(int32_t gachaSessionId);
    static void SendMasterGuestJoined(int64_t userId);
    static void SendGuestPlayGacha();
    static void SendMasterGuestDone(int64_t userId);
    static void SendPlayerChangeGachaScene(int64_t userId);

private:
    static inline bool _isNear = false;
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
