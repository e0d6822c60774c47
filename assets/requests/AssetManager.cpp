/*
 * Drives the bundle requests once per frame: what nobody holds is given back first, and only then
 * are waiting loads started.
 */
#include "assets/requests/AssetManager.h"

namespace IVKT {

void Asset::AssetManager::Initialize() {
    if (RootObject) return;
    RootObject = Engine::SceneObject::Create("AssetManager");
    AssetBundleRequest::Initialized(RootObject->transform);
}

void Asset::AssetManager::Update() {
    AssetBundleRequest::Refresh();
    AssetBundleRequest::Update();
}

Engine::Routine ResourceManager::Unload() {
    const auto unloading = Engine::Resources::UnloadUnusedAsync();
    while (!unloading->isDone) co_await Engine::NextFrame{};
}

}  // namespace IVKT
