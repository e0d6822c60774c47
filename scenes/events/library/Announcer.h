#pragma once

#include "engine/object/Component.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

// Tells of reserved trials that begin while the game runs: a line at the top of whatever is on the screen. It lives as
// long as the game.
class Announcer : public Engine::Component {
public:
    RECORD(Announcer)

    static void Start();

protected:
    void OnFrame() override;

private:
    float untilNextLook_ = 0;
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
