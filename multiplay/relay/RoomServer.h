#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "multiplay/relay/Socket.h"

namespace RoomRelay {

// The client's side of the server that holds the rooms: it numbers the players of a room, names one of them its host,
// keeps what they and the room tell of themselves, and calls players by name with one text or packet of bytes.
//
// A message is a line of JSON; a call is followed by what it carries. server/Relay.h is the other side.
class RoomServer {
public:
    struct Player {
        int32_t number = 0;  // from 1; never given again in this room
        int64_t user = 0;    // his id in the game, as he logged in
        std::string properties = "{}";
    };
    struct Room {
        std::string name;
        bool isOpen = false;  // and listed
        bool hasPassword = false;
        int32_t host = 0;
        int32_t me = 0;
        std::map<int32_t, Player> players;
        std::string properties = "{}";
    };

    struct Event {
        enum class Kind {
            Connected,
            Disconnected,  // or never connected; `text` says why. `number` 1: the server doesn't want this client
            Created,       // a room, with this player in it
            Entered,
            Refused,      // neither; `number` is the code
            Out,          // this player is no longer in the room
            Left,         // another, who was `player`
            HostChanged,  // to `number`; comes before the departure of the old one
            RoomDescribed,
            PlayerDescribed,  // `number`
            Call,             // `text` with `payload`, by `number`
        };
        Kind kind;
        int32_t number = 0;
        std::string text;
        std::string payload;
        Player player;
    };

    struct Address {
        std::string host;
        int32_t port = 0;
        std::string session;  // the player's, by which the server knows him
        std::chrono::milliseconds connectWait{60'000}, keepAlive{60'000};
    };

    void Connect(const Address& address);
    void Disconnect();
    bool IsConnected() const { return isConnected_; }
    // What has happened since the last frame, one after the other. The room is as it was at that event.
    std::optional<Event> Next();

    const std::optional<Room>& CurrentRoom() const { return room_; }
    int32_t Clients() const { return clients_; }  // on the whole server

    void Create(const std::string& name, int32_t mostPlayers, const std::string& password);
    void Enter(const std::string& name, const std::string& password);
    void Leave();
    void Close();  // to newcomers; the host's right, like the next
    void Remove(int32_t player);
    // Adds the members of a JSON object to what is known of this player, or of the room.
    void DescribePlayer(const std::string& properties);
    void DescribeRoom(const std::string& properties);
    // `player`: only him; 0 for all that the target names.
    void Call(const std::string& name, int32_t target, int32_t player, const std::string& payload);

private:
    struct Order;
    struct News;

    void Send(const Order& order, const std::string& payload = "");
    std::optional<Event> Read(const std::string& message);

    std::unique_ptr<ZLKIT::WebSocket::Socket> socket_;
    bool isConnected_ = false;
    std::optional<Room> room_;
    int32_t clients_ = -1;
};

}  // namespace RoomRelay
