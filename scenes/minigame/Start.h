#pragma once

#include <memory>

#include "engine/object/Component.h"

namespace Ivra::Http::Home {
struct MinigameInfo;
}

namespace Ivra::Scenes::MiniGame {

// The way into today's small game: the server says which one it is, the player reads what it is about and pays with an
// item, and the game opens as soon as all it needs is there. A result that was put aside is shown at once. Before all
// that comes the reward of a game whose report was never answered.
class Start {
public:
    // `menu` runs what takes several frames.
    static void OnClickMiniGame(Engine::Component& menu);
    // Results that wait for their report belong to one player, and to games that are on.
    static void ForgetResults();

private:
    using InfoPtr = std::shared_ptr<Http::Home::MinigameInfo>;

    static void Enter(Engine::Component& menu, const InfoPtr& info);
    static Engine::Routine WaitWordMakingStart(InfoPtr info);
};

}  // namespace Ivra::Scenes::MiniGame
