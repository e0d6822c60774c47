#pragma once

#include "engine/object/Component.h"

namespace Ivra::Scenes::Connection {

// Something that the player sees on arrival in the world: items received, a land that has opened, a notice. `Init`
// comes once, before any event runs; then `Exec` comes in each frame while it is this event's turn, until the event
// says `Close`. Nothing else ends it.
class EventBase : public Engine::Component {
public:
    virtual void Init() {}
    virtual void Exec() {}
    void Close();
};

}  // namespace Ivra::Scenes::Connection
