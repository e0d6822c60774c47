#pragma once

#include <map>
#include <string>

#include "engine/base/Value.h"
#include "framework/core/scene/Attribute.h"

namespace Ivra::Util {

// Remembers overlays that are to open again after a battle or a change of scene would have lost them. One a scene id.
class SceneReserver {
public:
    const std::map<std::string, Engine::Value>& ReservedSceneList() const { return reservedSceneList; }
    void Reserve(const std::string& scene_id, Engine::Value argment);
    bool IsReserved(const std::string& scene_id) const { return reservedSceneList.contains(scene_id); }
    Engine::Value GetArgument(const std::string& sceneId) const;
    // Opens the scene and forgets it; false when it isn't reserved.
    bool AddScene(const std::string& scene_id);
    // Without an id, all of them.
    void Cancel(const std::string& scene_id);

private:
    std::map<std::string, Engine::Value> reservedSceneList;
};

struct SceneManagerExtension {
    // The class behind a scene's id.
    static std::string SceneName(const std::string& sceneId) { return "Ivra.Scenes." + sceneId + ".Scene"; }
    // Whether this client has the screen.
    static bool Exists(const std::string& sceneId);
    // The newest entry of the back stack that keeps this scene, with the argument that it was opened with.
    static std::shared_ptr<ZLKIT::Scene::Attribute> GetStackScene(const std::string& sceneId);
};

}  // namespace Ivra::Util
