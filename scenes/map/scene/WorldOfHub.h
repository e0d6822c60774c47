#pragma once

#include "scenes/hub/WorldMap.h"

namespace Ivra::Scenes::Map {

// The open map as arrival events and tutorials move it.
class WorldOfHub : public Connection::WorldMap {
public:
    static void Open();
    static void Close();

    void SetTargetArea(int32_t mapId, int32_t areaId, Done complete) override;
    void SetTarget(int32_t mapId, Done complete) override;
    void ResetTarget() override;
    bool SetActiveCloud(int32_t mapId, int32_t areaId, bool isShown) override;
    void ReleaseProductionAreaButton() override;
};

}  // namespace Ivra::Scenes::Map
