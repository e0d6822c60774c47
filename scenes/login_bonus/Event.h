#pragma once

#include "scenes/hub/events/RoutineEvent.h"

namespace Ivra::Scenes::LoginBonus {

// On arrival: what the first visit of the day has brought, one calendar after the other.
class EventLoginbonus : public Connection::RoutineEvent {
protected:
    Engine::Routine Run() override;
};

}  // namespace Ivra::Scenes::LoginBonus
