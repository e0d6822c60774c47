#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/object/Routine.h"

namespace ZLKIT::OxboPass::Oxbo {

// The device's part of a service that rewards players for trying other games. Desktops have none, and then nothing
// happens; a version for phones fills it in before the first frame. Every call is answered with one of the service's
// codes.
struct Service {
    using Answer = std::function<void(int32_t code)>;
    static constexpr int32_t kSuccess = 900;

    std::function<void(Answer answer)> connect;
    std::function<void(Answer answer)> commit;  // the player has come
    std::function<void(const std::string& guid, Answer answer)> setGUID;
    std::function<std::string()> getOxboID = [] { return std::string(); };  // by which it knows the device

    static Service current;
};

// Connects the service with the player, and tells the game server by which number it knows him.
class Manager {
public:
    // Once a run.
    static void StartInitialize();
    // Who plays, by the number that others see, too. He is told to the service once that is connected.
    static void StartInitializeReward(const std::string& playerId) { GUID = playerId; }
    static std::string OxboID() { return isConnected_ ? Service::current.getOxboID() : ""; }

    static constexpr int kMostTries = 3;
    static constexpr float kPause = 10;  // seconds between them

private:
    static Engine::Routine Run();

    static inline std::string GUID;
    static inline bool isStarted_ = false, isConnected_ = false;
};

}  // namespace ZLKIT::OxboPass::Oxbo
