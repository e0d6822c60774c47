#pragma once

#include "battle/flow/Reply.h"
#include "framework/core/scene/Manager.h"
#include "scenes/hub/events/EventBase.h"

namespace Ivra::Scenes::Connection {

using Battle::Reply;

// An event that is one routine. It begins when it is the event's turn, and the event closes when it ends.
class RoutineEvent : public EventBase {
public:
    void Exec() final {
        if (hasBegun_) return;
        hasBegun_ = true;
        StartRoutine(RunAndClose());
    }

protected:
    virtual Engine::Routine Run() = 0;

    // Before a scene opens over the screen that has just arrived: a moment, and until the player has closed what he has
    // opened himself meanwhile.
    static Engine::Routine Pause() {
        using ZLKIT::Scene::Manager;
        co_await Engine::Seconds{0.25f};
        while (Manager::NextAddScene() || (Manager::Peek() && Manager::Peek()->scene)) co_await Engine::NextFrame{};
    }

private:
    Engine::Routine RunAndClose() {
        co_await Run();
        Close();
    }

    bool hasBegun_ = false;
};

}  // namespace Ivra::Scenes::Connection
