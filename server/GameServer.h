#pragma once

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "engine/base/FolderLock.h"
#include "server/Game.h"
#include "server/Relay.h"

namespace httplib {
class SSLServer;
struct Request;
struct Response;
}  // namespace httplib

// The servers that a client knows, in one process on this machine: the addresses of the others, the game, the files
// that are downloaded, the web pages, and the relay of the rooms. It runs from its construction to its end, on threads
// of its own:
//
//     GameServer server({.content = "content", .data = folder, .secrets = {...}});
//     Http::Manager::SetServerRoot("root", server.Address() + "/game/");
//     Http::Transfer::SetTrustedFile(server.CertificateFile());
//
// Calls come sealed: with the key that every client is built with before the login, with the account afterwards. This
// side opens and checks them with code of its own.
class GameServer {
public:
    // What client and server both know; see the context in content/templates/start.json.
    struct Secrets {
        std::string requestKey, sealText, secureSalt;
    };
    struct Settings {
        std::filesystem::path content;
        std::filesystem::path data;        // where the players and the certificate are kept
        std::filesystem::path bundles;     // what is offered for download: asset bundles,
        std::filesystem::path dictionary;  // and the word dictionary
        Secrets secrets;
        int port = 0;  // 0: any free one
        bool skipsTutorial = false;
        uint64_t seed = 0;      // of all that happens by chance; 0: another one each time
        bool isLogged = false;  // tells the name and result of every call on the console
    };

    // Throws when the port is taken, or the content or the data can't be used.
    explicit GameServer(Settings settings);
    ~GameServer();

    std::string Address() const { return "https://localhost:" + std::to_string(port_); }
    std::filesystem::path CertificateFile() const { return settings_.data / "certificate.pem"; }

    // The system's error that keeps it from accepting any more connections, as when its table of files was full; 0 as
    // long as it hears them. It doesn't recover.
    int Deafness() const { return deafness_; }

    // From now on a call fails ("" for all of them), to see how the client takes it; an empty way mends it. A number is
    // a result code, and the call isn't carried out. The others carry it out and lose the answer: "http500", "empty",
    // "gzip" (damaged), "html", "cut" (half the text), "silence". Silence of less than a minute ends with the answer.
    void Fail(const std::string& call, const std::string& way);

private:
    void OnCall(const std::string& path, const std::string& fields, const httplib::Request& request,
                httplib::Response& response);
    std::string FailureOf(const std::string& path) const;  // under the lock
    bool OutlastsSilence(const std::string& path);
    void Send(const std::string& answer, const std::string& failure, httplib::Response& response);

    const Settings settings_;
    const Engine::FolderLock lockOnData_;  // two servers would give one number to several players
    std::unique_ptr<httplib::SSLServer> server_;
    int port_ = 0;
    std::unique_ptr<World> world_;
    std::unique_ptr<Store> store_;
    std::unique_ptr<Game> game_;
    std::mutex lock_;
    std::map<std::string, std::string> failures_;  // under the lock, like the game
    bool isStopping_ = false;                      // likewise
    std::condition_variable silenceEnds_;
    std::unique_ptr<Relay> relay_;  // asks for the players' sessions from a thread of its own
    std::atomic<int> deafness_ = 0;
    std::thread thread_;
};
