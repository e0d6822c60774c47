// orikotoba-server: the game's server, for players on this machine.

#include <csignal>
#include <cstring>
#include <fstream>
#include <iostream>

#include "engine/base/Parse.h"
#include "server/GameServer.h"
#ifdef ZLKIT_DEBUG_LOG
#include "server/calls/developers/ItemEdit.h"
#endif

namespace fs = std::filesystem;

namespace {

constexpr const char* kUsage =
    "orikotoba-server [options]\n"
    "  --port NUMBER      8443 if none is given; 0 for any free one\n"
    "  --data FOLDER      where the players and the certificate are kept\n"
    "  --skip-tutorial    new players have the tutorial and all lessons behind them\n"
#ifdef ZLKIT_DEBUG_LOG
    "  --developers       players may give themselves things: for no server that others can reach\n"
#endif
    "  --fail CALL=WAY    lets a call fail, such as Map.do=-1 (see server/GameServer.h)\n";

// The client's own settings have what both must know.
const Json* FindContext(const Json& object) {
    if (object.is_object() && object.contains("Ivra.Util.Context")) return &object["Ivra.Util.Context"];
    if (!object.is_structured()) return nullptr;
    for (const Json& inner : object) {
        if (const Json* found = FindContext(inner)) return found;
    }
    return nullptr;
}

GameServer::Secrets ReadSecrets(const fs::path& content) {
    std::ifstream start(content / "templates/start.json");
    const Json settings = Json::parse(start, nullptr, true, true);
    const Json* context = FindContext(settings);
    if (!context) throw std::runtime_error("The content has no settings of the client");
    return {context->value("requestKey", ""), context->value("sealText", ""), context->value("secureSalt", "")};
}

}  // namespace

int main(int count, char** words) {
    const fs::path build = BUILD_FOLDER;
    GameServer::Settings settings{.content = CONTENT_FOLDER,
                                  .data = build / "players",
                                  .bundles = build / "bundles",
                                  .dictionary = build / "content/dictionary",
                                  .port = 8443,
                                  .isLogged = true};
    std::vector<std::pair<std::string, std::string>> failures;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i], next = i + 1 < count ? words[i + 1] : "";
        if (word == "--skip-tutorial") {
            settings.skipsTutorial = true;
#ifdef ZLKIT_DEBUG_LOG
        } else if (word == "--developers") {
            Developers::AddCalls();
#endif
        } else if (word == "--port" && Engine::ParseNumber<uint16_t>(next)) {
            settings.port = *Engine::ParseNumber<uint16_t>(words[++i]);
        } else if (word == "--data" && !next.empty()) {
            settings.data = words[++i];
        } else if (word == "--fail" && next.find('=') != next.npos) {
            failures.emplace_back(next.substr(0, next.find('=')), next.substr(next.find('=') + 1));
            ++i;
        } else {
            std::cerr << kUsage;
            return word == "--help" ? 0 : 2;
        }
    }

    // Blocked before any thread starts, so that only this one takes them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        settings.secrets = ReadSecrets(settings.content);
        GameServer server(settings);
        for (const auto& [call, way] : failures) server.Fail(call, way);
        std::cout << "The server listens at " << server.Address() << std::endl;
        constexpr timespec kSecond{1, 0};
        while (sigtimedwait(&ends, nullptr, &kSecond) < 0) {
            if (const int error = server.Deafness())
                throw std::runtime_error("The server can't accept connections any more: " +
                                         std::string(std::strerror(error)));
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
    return 0;
}
