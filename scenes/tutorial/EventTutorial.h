#pragma once

#include "scenes/hub/events/EventBase.h"

namespace Ivra::Scenes::Tutorial {

// Goes on with the main tutorial when the player arrives on the world map.
class EventTutorial : public Connection::EventBase {
public:
    void Exec() override;
};

}  // namespace Ivra::Scenes::Tutorial
