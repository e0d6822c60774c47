#pragma once

#include "scenes/hub/events/EventBase.h"

namespace Ivra::Scenes::Home {
class FunctionButton;
}

namespace Ivra::Scenes::Map::MainMenu {

// On the way home after a new rank: the lock of the entrance that it opens falls off, and the player reads what lies
// behind it.
class MapTopButtonEvent : public Connection::EventBase {
public:
    RECORD(MapTopButtonEvent)

    void Exec() override;

private:
    void Release(Home::FunctionButton& entrance);
    void OpenTips(int32_t lessonId);

    bool isStarted_ = false;
};

}  // namespace Ivra::Scenes::Map::MainMenu
