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

    void LookAt(std::shared_ptr<Common::QuestSelect> stage) override;

    void PlayAreaOpening(const Http::Quest::Area& area, Done closed) override;
    void PlayMapComplete(MapElement map, int32_t difficulty, Done closed) override;
    void PlayTreeOpening(Done closed) override;
    void PlayTreeInfo(Done closed) override;
    void PlayStageTips(int32_t picture, Done closed) override;
    void PlayEventClear(const std::string& name, MapElement map, Done closed) override;
    void PlayStoryAreaClear(const std::string& area, Done closed) override;
    void PlayCloudOpening(Done lift, Done closed) override;
};

}  // namespace Ivra::Scenes::Map
