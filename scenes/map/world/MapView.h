#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/map/world/PlayerPiece.h"

namespace Engine {
class Camera;
}
namespace Ivra::Http {
namespace Quest {
struct Area;
}
namespace StoryMap {
struct MapDetail;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
class TweenPosition;
class TweenValue;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Map {

class MapAreaManager;
class Model;
struct StageButtonData;

// The world itself: the lands with their areas, the sky, the player's piece, and a camera of its own that looks at the
// whole, at one map, at an area or at a stage. All of it comes from asset bundles, which are named after their ids.
class MapView : public IVKT::Scene::ViewBase {
public:
    using Done = std::function<void()>;

    Engine::Ref<Engine::SceneObject> objMapRoot, objSkyRoot;
    Engine::Rect rectCameraViewport;
    float defaultOrthographicSize = 290;
    RECORD(MapView, objMapRoot, objSkyRoot, rectCameraViewport, defaultOrthographicSize)

    static MapView* GetInstance() { return instance; }
    static MapView* Create(const std::string& sceneId);

    // Each calls back once the world stands.
    void SetupMapView(std::shared_ptr<Model> model, const Http::StoryMap::MapDetail& mapDetail, Done callback);
    void SetupMapView(std::shared_ptr<Model> model, std::optional<std::vector<int32_t>> mapIdList, Done callback);
    // nullptr when the map isn't there.
    MapAreaManager* GetAreaManager(int32_t map_id) const;
    static Util::Ab::DataPtr GetAreaObjectAbData(const Http::Quest::Area& area);

    // The camera. `complete` comes when it has arrived, or at once where there is nothing to look at; a later move
    // takes its place.
    void MoveCamera(const Engine::Vector3& target, Done complete);
    void ZoomCamera(float toValue, float acceptableRange);
    void SetTarget(int32_t map_id, Done complete);
    void SetTargetArea(int32_t map_id, int32_t area_id, Done complete);
    void SetTargetQuest(const StageButtonData& stageButtonData, Done complete);
    void ResetTarget();  // the whole world
    void ResetCamera();  // the whole screen
    void CullingAreaObject(int32_t select_map_id);
    void ResetCullingAreaObject();

    // The stages' icons and the player's piece.
    void SetupStageIcon(int32_t mapId);  // of a story map
    void SetupStageIcon(bool active, int32_t setMapId);
    void SetupStageIcon_MainTutorial();
    bool TryGetQuestIconPosition(int32_t mapId, int32_t stageId, Engine::Vector3& pos) const;
    void SetPlayerCircle(int32_t mapId, int32_t stageId);
    void SetPlayerPieceBossRateInfo();
    void SetPlayerPieceBonusObjSize(PlayerPiece::InfoBonusSize size);

private:
    using Datas = std::vector<Util::Ab::DataPtr>;

    void Setup();
    void Load(std::shared_ptr<Model> model, Datas datas, Done callback);
    Engine::Routine LoadWorld(Datas datas, Done callback);
    void AddAreas(Datas& datas, int32_t mapId) const;
    void PlaceMaps();
    void PlaceAreas();
    void PlaceSky();
    static std::string SkyName();
    bool HasIcons(int32_t mapId) const;
    void LookAt(const Engine::Vector3& place, float size, float range, int32_t mapId, Done complete);
    void PlacePlayerAt(int32_t mapId, int32_t questId);

    static inline Engine::Ref<MapView> instance;

    std::shared_ptr<Model> mapModel;
    bool isGenokai_ = false;  // the world lies behind a picture, and nothing of it moves
    Engine::Ref<Engine::Camera> cameraBg;
    std::map<int32_t, Util::Ab::DataPtr> mapAbDataDict;
    std::map<int32_t, Engine::Ref<MapAreaManager>> mapAreaManagerDict;
    Engine::Ref<PlayerPiece> playerPiece;
    Engine::Ref<Common::TweenPosition> tweenPos;
    Engine::Ref<Common::TweenValue> tweenValue;
};

// Follows two corners of a map's object through the main camera's picture.
class MapManager : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> root;
    RECORD(MapManager, root)

    // In shares of the camera's picture.
    Engine::Vector3 LeftTop_view, RightBottom_view;

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    float size_x = 0, size_y = 0;  // half the object's size
    Engine::Ref<Engine::SceneObject> LeftTopObj, RightBottomObj;
    Engine::Vector3 PrevPos;
};

}  // namespace Ivra::Scenes::Map
