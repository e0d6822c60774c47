#pragma once

#include "scenes/hub/events/RoutineEvent.h"

// What the player has just earned.
namespace Ivra::Scenes::Connection {

// The thing that the last battle brought for clearing its quest.
class EventGetItem : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// The tower whose top the last battle reached. It waits until the player is back from an adventure.
class EventTowerClear : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// Rewards that wait behind a finished panel of missions. Whoever sees them for the first time learns about panels.
class EventNoticePannelMissionClear : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

}  // namespace Ivra::Scenes::Connection
