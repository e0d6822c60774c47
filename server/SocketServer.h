#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

// Serves WebSockets over TLS on this machine. It runs from its construction to its end on a thread of its own, on which
// all handlers are called, one at a time.
class SocketServer {
public:
    class Client {
    public:
        virtual ~Client() = default;
        virtual void Send(bool isText, std::string bytes) = 0;
        virtual void Close() = 0;  // after what was sent

        std::string target;   // the path and query that it asked for
        std::string cookies;  // as sent
    };
    struct Handlers {
        std::function<bool(Client&)> accepts;  // false: the client is turned away
        std::function<void(Client&)> onOpened;
        std::function<void(Client&, std::string message)> onMessage;
        std::function<void(Client&)> onClosed;  // only after onOpened; the client dies afterwards
    };

    // Port 0 is any free one. Throws when it is taken or the certificate can't be used.
    SocketServer(const std::filesystem::path& certificate, const std::filesystem::path& key, int port,
                 Handlers handlers);
    ~SocketServer();

    int Port() const;

    struct Machine;

private:
    std::unique_ptr<Machine> machine_;
};
