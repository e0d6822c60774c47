#pragma once

#include <deque>
#include <vector>

#include "scenes/hub/events/RoutineEvent.h"

namespace Ivra::Http::Quest {
struct Area;
}
namespace Ivra::Scenes::Common {
class QuestProgress;
}

// What the last battle has changed in the world, shown on the map.
namespace Ivra::Scenes::Connection {

// The areas that grew, the map that is complete, and the clouds that lift from islands within reach.
class EventStageOpen : public RoutineEvent {
public:
    static constexpr int32_t LAST_NOMAL_QUEST_ID = 110300601;  // of the story

    // Areas are looked up before any event shows something.
    void Init() override;

protected:
    Engine::Routine Run() override;

private:
    using Area = std::shared_ptr<const Http::Quest::Area>;

    void CheckOpenArea(Common::QuestProgress& progress);
    Area LastQuestArea(const Common::QuestProgress& progress) const;
    Engine::Routine ShowAreas();
    Engine::Routine ShowIslands();
    void LiftClouds();

    bool isNeeded_ = false;
    bool hasOpenedTree_ = false;  // which ends the show
    std::deque<Area> evolve_area_queue;
    std::vector<std::pair<int32_t, int32_t>> covered_;  // the new islands, by map and area
};

class EventStoryMapAreaClear : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

class EventStoryMapAreaOpen : public RoutineEvent {
protected:
    Engine::Routine Run() override;
};

// Tells about the word tree once it has opened.
class EventOpenInfo : public RoutineEvent {
protected:
    void OnCreate() override;
    Engine::Routine Run() override;
    void OnDestroy() override;
};

}  // namespace Ivra::Scenes::Connection
