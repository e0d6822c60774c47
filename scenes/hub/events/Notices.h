#pragma once

#include "scenes/hub/events/RoutineEvent.h"

// Dialogs that wait for the player's arrival.
namespace Ivra::Scenes::Connection {

// What is new in this version. A notice that is left while one is open follows it.
class EventOpenDialog : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// The sortie to a quest that a screen has chosen before it sent the player here.
class EventOpenQuestListDialog : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// The stage to look at that a screen has chosen.
class EventLookStage : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// What the paid battle pass would have brought until now.
class EventBattlePassAD : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

}  // namespace Ivra::Scenes::Connection
