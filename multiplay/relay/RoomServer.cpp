/*
 * Keeps a picture of one room that follows a server's messages, and sends that server the player's
 * orders. Connect opens a socket; Next takes frames from it and gives each to Read, which changes
 * the room first and then returns the event that tells of it. The room is changed only there and
 * in Disconnect and Leave, so a caller who handles one event before asking for the next sees the
 * room as it was at that event. Orders given without a socket are dropped.
 */
#include "multiplay/relay/RoomServer.h"

#include <utility>
#include <vector>

#include "engine/reflect/Json.h"
#include "engine/reflect/Record.h"
#include "framework/net/json/Data.h"

namespace RoomRelay {

using Common::Json::Data;
using ZLKIT::WebSocket::Socket;

// What a client asks for.
struct RoomServer::Order {
    std::string ask;
    std::string room;
    int32_t most{};
    std::string password;
    std::string name;
    int32_t target{};
    int32_t player{};
    std::string properties;
    RECORD(Order, ask, room, most, password, name, target, player, properties)
};

struct PlayerNews {
    int32_t number{};
    int64_t user{};
    std::string properties;
    RECORD(PlayerNews, number, user, properties)
};

// What the server tells.
struct RoomServer::News {
    std::string tell;
    int32_t clients = -1;  // only when it has changed
    int32_t code{};
    std::string room;
    bool isOpen{};
    bool hasPassword{};
    int32_t host{};
    int32_t me{};
    std::vector<PlayerNews> players;
    int32_t player{};
    std::string properties;
    std::string name;
    RECORD(News, tell, clients, code, room, isOpen, hasPassword, host, me, players, player, properties, name)
};

void RoomServer::Connect(const Address& address) {
    // Socket, room and count of the old connection go first, so that nothing of them passes for
    // news of the new one.
    Disconnect();
    socket_ = std::make_unique<Socket>(Socket::Order{
        .url = "wss://" + address.host + ':' + std::to_string(address.port) + "/rooms",
        .cookie = "JSESSIONID=" + address.session,
        .connectWait = address.connectWait,
        .keepAlive = address.keepAlive,
    });
}

void RoomServer::Disconnect() {
    // No event comes of this by itself: Next finds no socket and returns nothing.
    socket_ = nullptr;
    isConnected_ = false;
    room_.reset();
    clients_ = -1;
}

std::optional<RoomServer::Event> RoomServer::Next() {
    // Frames that yield no event, such as an arrival, are passed over within the same call, so an
    // empty result means that the socket has nothing more for now. The socket's opening yields
    // none either; it is the server's welcome that makes the connection count.
    while (socket_) {
        auto event = socket_->Next();
        if (!event) break;
        if (event->kind == Socket::Event::Kind::Closed) {
            // This destroys the socket, but the event is held by value, so its text can still be
            // returned. The caller already finds no room when he handles it.
            Disconnect();
            return Event{Event::Kind::Disconnected, event->isRefused ? 1 : 0, event->bytes};
        }
        if (auto read = Read(event->bytes)) return read;
    }
    return std::nullopt;
}

std::optional<RoomServer::Event> RoomServer::Read(const std::string& message) {
    using Kind = Event::Kind;
    // Without a line break the whole message is the line. With "{}\nabc" the line ends at 2 and
    // what is carried starts at 3; with "{}" alone the start is cut from 3 to 2, the size, since
    // substr throws beyond it.
    const size_t lineEnd = std::min(message.find('\n'), message.size());
    std::optional<News> news;
    try {
        news = Data::ToObject<News>(std::string_view(message).substr(0, lineEnd));
    } catch (const Common::Json::Error&) {
    }
    // An unreadable line costs only itself; the connection goes on.
    if (!news) return std::nullopt;
    if (news->clients >= 0) clients_ = news->clients;

    if (news->tell == "welcome") {
        isConnected_ = true;
        return Event{Kind::Connected};
    }
    if (news->tell == "refused") return Event{Kind::Refused, news->code};
    if (news->tell == "created" || news->tell == "entered") {
        room_ = Room{news->room, news->isOpen, news->hasPassword, news->host, news->me, {}, news->properties};
        for (PlayerNews& player : news->players)
            room_->players[player.number] = {player.number, player.user, std::move(player.properties)};
        return Event{news->tell == "created" ? Kind::Created : Kind::Entered};
    }
    // After Leave, messages about the old room may still come in. They end here, and what follows
    // may rely on there being a room.
    if (!room_) return std::nullopt;

    if (news->tell == "call")
        return Event{Kind::Call, news->player, news->name, message.substr(std::min(lineEnd + 1, message.size()))};
    if (news->tell == "out") {
        room_.reset();
        return Event{Kind::Out};
    }
    if (news->tell == "arrived") {
        for (PlayerNews& player : news->players)
            room_->players[player.number] = {player.number, player.user, std::move(player.properties)};
    } else if (news->tell == "left") {
        // Takes him out of the table but keeps his record for the event. A number that isn't in
        // the table gives an empty node and no event.
        const auto left = room_->players.extract(news->player);
        if (left) return Event{.kind = Kind::Left, .number = news->player, .player = left.mapped()};
    } else if (news->tell == "host") {
        room_->host = news->player;
        return Event{Kind::HostChanged, news->player};
    } else if (news->tell == "closed") {
        room_->isOpen = false;
    } else if (news->tell == "room") {
        // The new text replaces the old as a whole; nothing is merged on this side.
        room_->properties = news->properties;
        return Event{Kind::RoomDescribed};
    } else if (news->tell == "player") {
        const auto player = room_->players.find(news->player);
        if (player == room_->players.end()) return std::nullopt;
        player->second.properties = news->properties;
        return Event{Kind::PlayerDescribed, news->player};
    }
    return std::nullopt;
}

void RoomServer::Send(const Order& order, const std::string& payload) {
    if (!socket_) return;
    std::string message = Engine::ToJson(order);
    if (!payload.empty()) (message += '\n') += payload;
    // Goes out as a binary frame, because a text frame has to be valid UTF-8 and a call may carry
    // any bytes.
    socket_->Send(false, std::move(message));
}

void RoomServer::Create(const std::string& name, int32_t mostPlayers, const std::string& password) {
    Send({.ask = "create", .room = name, .most = mostPlayers, .password = password});
}
void RoomServer::Enter(const std::string& name, const std::string& password) {
    Send({.ask = "enter", .room = name, .password = password});
}
void RoomServer::Leave() {
    Send({.ask = "leave"});
    // Doesn't wait for the server's answer, so no Out follows for this room: Read drops that
    // message once the room is gone.
    room_.reset();
}
void RoomServer::Close() { Send({.ask = "close"}); }
void RoomServer::Remove(int32_t player) { Send({.ask = "remove", .player = player}); }
void RoomServer::DescribePlayer(const std::string& properties) { Send({.ask = "describe", .properties = properties}); }
void RoomServer::DescribeRoom(const std::string& properties) {
    Send({.ask = "describeRoom", .properties = properties});
}
void RoomServer::Call(const std::string& name, int32_t target, int32_t player, const std::string& payload) {
    Send({.ask = "call", .name = name, .target = target, .player = player}, payload);
}

}  // namespace RoomRelay
