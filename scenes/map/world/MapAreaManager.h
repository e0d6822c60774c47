#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "engine/draw/Camera.h"
#include "scenes/map/world/MapAreaView.h"
#include "scenes/map/world/QuestIconManager.h"

namespace Ivra::Http {
namespace Quest {
struct Area;
}
namespace StoryMap {
struct AreaDetail;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Map {

class Model;

// One map of the world: it sets the map's areas onto their places and holds the icons of its stages.
class MapAreaManager : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::SceneObject>> objAreaPosition;  // an area with the position 1 goes to the first
    Engine::Ref<QuestIconManager> questIconManager;
    RECORD(MapAreaManager, objAreaPosition, questIconManager)

    QuestIconManager& IconManager() const { return *questIconManager; }

    using AreaBundles = std::vector<std::pair<std::shared_ptr<Http::Quest::Area>, Util::Ab::DataPtr>>;
    void SetupAreaObject(const AreaBundles& areas, const Model& model);
    void SetupAreaObject(const std::vector<std::shared_ptr<Http::StoryMap::AreaDetail>>& areas, const Model& model);
    // The first object of an area stays.
    void LoadMap(int32_t mapId, int32_t areaId, int32_t posIndex, const std::string& assetName, bool isClosed);
    bool IsLoading() const { return loading_ > 0; }

    // nullptr when the area isn't there.
    MapAreaView* GetAreaView(int32_t areaId) const;
    Engine::Vector3 GetAreaWorldPosition(int32_t areaId) const;
    void SetActiveCloud(int32_t areaId, bool status);
    // Hides what lies far beside the camera's picture.
    void CullingAreaObject(const Engine::Camera& camera);
    void ResetCulling();

    // The callback gets the template, or nothing when there is none.
    static void Load(const std::string& assetName, std::function<void(const Engine::TemplateAsset&)> callback);

private:
    void Place(int32_t mapId, int32_t areaId, int32_t posIndex, const Engine::TemplateAsset& source, bool isClosed);

    std::map<int32_t, Engine::Ref<MapAreaView>> areaViewDict;
    int loading_ = 0;
};

}  // namespace Ivra::Scenes::Map
