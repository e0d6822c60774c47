#pragma once

#include "scenes/hub/WorldMap.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/hub/events/RoutineEvent.h"

namespace Ivra::Scenes::Connection {

// Glides the map's camera somewhere and ends when it is there, so that the next event finds it in place.
class MapCameraControl : public RoutineEvent {
public:
    static constexpr float DEFAULT_TIME = 0.3f;  // seconds

    static void CameraMove(EventManager::Event_State queue, const WorldMap::Vector3& position, float seconds);
    // To the player's piece.
    static void DefaultLook(EventManager::Event_State queue, float seconds);
    // To where the map is looked at from at first.
    static void DefaultCameraDelay();

protected:
    Engine::Routine Run() override;

private:
    WorldMap::Vector3 position;
    float lerpTime = 0.1f;
};

}  // namespace Ivra::Scenes::Connection
