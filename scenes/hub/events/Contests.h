#pragma once

#include "scenes/hub/events/RoutineEvent.h"

// Competitions and trials that call the player.
namespace Ivra::Scenes::Connection {

// What the player has still to see of the competition: its introduction, the result of the last round, and the draw
// into a team. The draw leads on to the competition's own screen, so nothing else of this arrival follows it.
class EventCompetitionDialog : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// Leads the player to the cycles of trials and explains them. Nobody can touch anything on the way.
class TrialCycleAutoGuideEvent : public RoutineEvent {
protected:
    Engine::Routine Run() override;

private:
    static Engine::Routine OpenCycleWindow(std::shared_ptr<bool> isOpen);
};

}  // namespace Ivra::Scenes::Connection
