/*
 * Keeps a map from scene id to opening argument, and resolves scene ids to their classes. An id is
 * reserved with its argument, can be looked up while it waits, and leaves the map when it is
 * opened or cancelled. The extension works on class names instead, so it builds the full name from
 * the id before it searches the classes or the back stack.
 */
#include "data/util/SceneReserver.h"

#include <utility>

#include "framework/core/scene/SceneClass.h"
#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Util {

void SceneReserver::Reserve(const std::string& scene_id, Engine::Value argment) {
    // A second reservation of the same id replaces the argument of the first.
    reservedSceneList.insert_or_assign(scene_id, std::move(argment));
}

Engine::Value SceneReserver::GetArgument(const std::string& sceneId) const {
    const auto found = reservedSceneList.find(sceneId);
    // An empty value can also be an argument that was reserved; `IsReserved` tells the two apart.
    return found == reservedSceneList.end() ? Engine::Value() : found->second;
}

bool SceneReserver::AddScene(const std::string& scene_id) {
    // The entry leaves the map before the transition starts, so code that runs during it finds the
    // scene no longer reserved.
    auto reserved = reservedSceneList.extract(scene_id);
    if (!reserved) return false;
    IVKT::Scene::AddSceneExecutor(scene_id, std::move(reserved.mapped())).TransitionScene();
    return true;
}

void SceneReserver::Cancel(const std::string& scene_id) {
    if (scene_id.empty()) {
        reservedSceneList.clear();
    } else {
        reservedSceneList.erase(scene_id);
    }
}

bool SceneManagerExtension::Exists(const std::string& sceneId) {
    return ZLKIT::Scene::SceneClass::Find(SceneName(sceneId)) != nullptr;
}

std::shared_ptr<ZLKIT::Scene::Attribute> SceneManagerExtension::GetStackScene(const std::string& sceneId) {
    const std::string name = SceneName(sceneId);
    for (const auto& entry : ZLKIT::Scene::Manager::StackList()) {
        // Entries of the stack without a scene are passed over.
        if (entry->scene && entry->scene->sceneName() == name) return entry;
    }
    return nullptr;
}

}  // namespace Ivra::Util
