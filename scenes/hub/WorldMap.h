#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "data/cards/MapElement.h"
#include "engine/base/Math.h"

namespace Ivra::Http::Quest {
struct Area;
}
namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Connection {

// The world map as arrival events and tutorials move it. The map's screen derives its own and makes it the current one
// while it is open. Without a map nothing is shown, and every callback comes at once.
class WorldMap {
public:
    using Done = std::function<void()>;
    using Vector3 = Engine::Vector3;

    virtual ~WorldMap() = default;
    static WorldMap& Current();
    static void SetCurrent(WorldMap* map) { current_ = map; }  // nullptr: there is none

    // The areas and continents: Ivra::Scenes::Map::MapView.
    virtual void SetTargetArea(int32_t mapId, int32_t areaId, Done complete) { complete(); }
    virtual void SetTarget(int32_t mapId, Done complete) { complete(); }
    virtual void ResetTarget() {}
    // False when the map has no such clouds.
    virtual bool SetActiveCloud(int32_t mapId, int32_t areaId, bool isShown) { return false; }
    // The buttons of areas that have just become free: Ivra::Scenes::Map::MapStageListView.
    virtual void ReleaseProductionAreaButton() {}

    // What is played over the map. Each closes itself before it calls back.
    virtual void PlayAreaOpening(const Http::Quest::Area& area, Done closed) { closed(); }       // StageEvolve::View
    virtual void PlayMapComplete(MapElement map, int32_t difficulty, Done closed) { closed(); }  // StageOpen::View
    virtual void PlayTreeOpening(Done closed) { closed(); }
    virtual void PlayTreeInfo(Done closed) { closed(); }
    virtual void PlayStageTips(int32_t picture, Done closed) { closed(); }
    virtual void PlayStoryAreaClear(const std::string& area, Done closed) { closed(); }  // StoryClearProductionView
    // StageOpen::OpenCloudView: `lift` comes when the clouds are to go.
    virtual void PlayCloudOpening(Done lift, Done closed) {
        lift();
        closed();
    }

    // The world itself, without its dialogs. Behind a dialog that covers it, it only costs time.
    virtual void ObjectDisp(bool isDisp) {}

    // The roads between the stages: Ivra::Scenes::Map::View.
    virtual void EnableTouch(bool isEnabled) {}
    virtual bool HasRoads() const { return false; }
    virtual Vector3 DefaultPosition() const { return {}; }  // DEFAULT_MAP_POS
    virtual Vector3 PlayerPosition() const { return {}; }
    virtual Vector3 AreaPosition(int32_t mapId, int32_t areaIndex) const { return {}; }
    // Where a stage's button stands; nothing when the map has none.
    virtual std::optional<Vector3> ButtonPosition(int32_t stageId) const { return std::nullopt; }
    virtual void OpenButton(int32_t stageId) {}
    virtual void CloseOpenEffect(int32_t stageId) {}
    virtual void PushButtonStatus() {}
    virtual bool PaintRoad(int32_t stageId) { return false; }  // false when there is no road to paint
    virtual void WalkTo(int32_t stageId, Done arrived) { arrived(); }
    virtual void PlacePlayer(const Common::QuestSelect& stage) {}
    virtual void LookAt(std::shared_ptr<Common::QuestSelect> stage) {}
    // Glides until this place of the world stands before the camera; nobody has to wait for it.
    virtual void ShowPlace(const Vector3& place, float seconds) {}
    // Glides to a view like that of `DefaultPosition`. Called every frame until it says that the camera is there.
    virtual bool MoveCamera(const Vector3& position, float seconds) { return true; }

private:
    static inline WorldMap* current_ = nullptr;
};

}  // namespace Ivra::Scenes::Connection
