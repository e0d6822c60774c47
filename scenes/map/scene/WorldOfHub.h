/*
 * Implements the hub's world map interface, so that code in the hub can move the map without
 * knowing its views. Open registers the single instance as the current world and Close puts
 * nullptr in its place, so whoever uses the current world has to allow for there being none.
 */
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

    // Roads are there while the continent layout is open.
    void EnableTouch(bool isEnabled) override;
    // The road methods may be called without asking this first. They then do nothing, or return a
    // substitute.
    bool HasRoads() const override;
    void ObjectDisp(bool isDisp) override;
    Vector3 DefaultPosition() const override;
    Vector3 PlayerPosition() const override;
    Vector3 AreaPosition(int32_t mapId, int32_t areaIndex) const override;
    std::optional<Vector3> ButtonPosition(int32_t stageId) const override;
    void OpenButton(int32_t stageId) override;
    void CloseOpenEffect(int32_t stageId) override;
    void PushButtonStatus() override;
    bool PaintRoad(int32_t stageId) override;
    // Without roads there is no walk, and arrived is called right away.
    void WalkTo(int32_t stageId, Done arrived) override;
    void PlacePlayer(const Common::QuestSelect& stage) override;
    void ShowPlace(const Vector3& place, float seconds) override;
    // True once the camera is there. Call it with the same position until then.
    bool MoveCamera(const Vector3& position, float seconds) override;

    void LookAt(std::shared_ptr<Common::QuestSelect> stage) override;

    void PlayAreaOpening(const Http::Quest::Area& area, Done closed) override;
    void PlayMapComplete(MapElement map, int32_t difficulty, Done closed) override;
    void PlayTreeOpening(Done closed) override;
    void PlayTreeInfo(Done closed) override;
    void PlayStageTips(int32_t picture, Done closed) override;
    void PlayStoryAreaClear(const std::string& area, Done closed) override;
    void PlayCloudOpening(Done lift, Done closed) override;
};

}  // namespace Ivra::Scenes::Map
