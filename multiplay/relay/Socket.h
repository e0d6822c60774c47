#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>

namespace ZLKIT::WebSocket {

// One WebSocket over TLS, to be asked once per frame for what has happened on it. It runs inside these questions and on
// no thread of its own, so that nothing of it needs a lock.
class Socket {
public:
    struct Order {
        std::string url;     // must begin with wss://
        std::string cookie;  // sent with the handshake
        std::chrono::milliseconds connectWait{30'000};
        std::chrono::milliseconds keepAlive{60'000};  // a server that is silent for so long counts as lost
    };
    struct Event {
        enum class Kind { Opened, Text, Binary, Closed };
        Kind kind;
        std::string bytes;       // the frame; why it was closed
        bool isRefused = false;  // Closed: the server answered, and doesn't want this client
    };

    explicit Socket(Order order);
    ~Socket();  // what was sent still goes out

    // Nothing when there is nothing more for now. After Closed nothing follows.
    std::optional<Event> Next();
    // Goes out once the connection is open.
    void Send(bool isText, std::string bytes);
    // Closes it in order, after what was sent. Closed follows.
    void Close();

    // For scripts that run faster than the clock, as long as nobody else is there.
    static bool IsAnyInUse() { return inUse_ > 0; }

    struct Line;

private:
    static inline int inUse_ = 0;

    std::unique_ptr<Line> line_;
};

}  // namespace ZLKIT::WebSocket
