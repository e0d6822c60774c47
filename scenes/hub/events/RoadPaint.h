#pragma once

#include <memory>
#include <vector>

#include "scenes/hub/events/RoutineEvent.h"

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Connection {

// Leads a new player from stage to stage: the camera goes to each stage that has opened, its road is painted, its
// button opens and the player's piece walks there.
class EventRoadPaint : public RoutineEvent {
protected:
    Engine::Routine Run() override;
    void OnDestroy() override;

private:
    static std::vector<std::shared_ptr<Common::QuestSelect>> getOpenStage();
    Engine::Routine Reveal(std::shared_ptr<Common::QuestSelect> stage);
    // The player stands on the last of the stages from now on, also after a restart.
    void updateProgress() const;

    std::vector<std::shared_ptr<Common::QuestSelect>> questOpenList;
    int32_t stageID = -1;
};

}  // namespace Ivra::Scenes::Connection
