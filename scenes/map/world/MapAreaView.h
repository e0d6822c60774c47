#pragma once

#include <cstdint>

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

namespace Ivra::Scenes::Map {

// One area of a map as it lies there. Until it is open, clouds cover it.
class MapAreaView : public Engine::Component {
public:
    int32_t mapId = 0;
    Engine::OptionalRef<Engine::SceneObject> objCloudRoot;
    RECORD(MapAreaView, objCloudRoot)

    void SetupAreaView(int32_t map, bool isClosed);
    // During the main tutorial every area is covered.
    void SetupCloud(bool isCloud);
    void SetActiveCloud(bool status);
    // Areas with clouds stay as they are.
    void SetActive(bool status);
};

}  // namespace Ivra::Scenes::Map
