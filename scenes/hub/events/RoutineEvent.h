#pragma once

#include "battle/flow/Reply.h"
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
    static constexpr float kPause = 0.25f;  // seconds before a scene opens over the screen that has just arrived

    virtual Engine::Routine Run() = 0;

private:
    Engine::Routine RunAndClose() {
        co_await Run();
        Close();
    }

    bool hasBegun_ = false;
};

}  // namespace Ivra::Scenes::Connection
