#include "scenes/hub/events/MapCamera.h"

namespace Ivra::Scenes::Connection {

void MapCameraControl::CameraMove(EventManager::Event_State queue, const WorldMap::Vector3& position, float seconds) {
    auto* const move = EventManager::instance().Add<MapCameraControl>(queue);
    move->position = position;
    move->lerpTime = seconds;
}

void MapCameraControl::DefaultLook(EventManager::Event_State queue, float seconds) {
    const WorldMap& map = WorldMap::Current();
    const WorldMap::Vector3 player = map.PlayerPosition();
    CameraMove(queue, {-player.x, -player.y, map.DefaultPosition().z}, seconds);
}

void MapCameraControl::DefaultCameraDelay() {
    CameraMove(EventManager::Event_State::First, WorldMap::Current().DefaultPosition(), DEFAULT_TIME);
}

Engine::Routine MapCameraControl::Run() {
    while (!WorldMap::Current().MoveCamera(position, lerpTime)) co_await Engine::NextFrame{};
}

}  // namespace Ivra::Scenes::Connection
