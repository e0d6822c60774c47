#include "scenes/map/continent/Clouds.h"

#include "data/cards/QuestProgress.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/map/productions/StageEvolve.h"

namespace Ivra::Scenes::Map {

void CloudManager::cloudCheck() {
    dispOn(!Common::QuestProgress::prefsCloudOpen() || StageEvolve::View::GetInstance());
}

void CloudManager::dispOn(bool isShown) {
    if (isShown && !cloudObj && cloud) cloudObj = cloud->Instantiate(CloudRoot);
    if (anim) anim->SetTrigger(isShown ? "tutorial" : "default");
    if (isShown || !cloudObj) return;
    Engine::SceneObject::Destroy(cloudObj);
    cloudObj = nullptr;
}

void CloudManager::Show(bool isShown, const char* trigger) {
    if (obj) obj->SetActive(isShown);
    if (anim && trigger) anim->SetTrigger(trigger);
}

MapCloudView* MapCloudView::Create(Engine::Transform* parent, const std::string& sceneId) {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<MapCloudView>("Prefabs/Map/Main_map_cloud", parent, sceneId);
    if (instance) instance->Setup();
    return instance;
}

void MapScroll::OnDrag(Engine::PointerEvent& event) {
    event.delta = event.scroll = {};
    const size_t fingers = Engine::Input::Touches().size();
    if (fingers == 1 || fingers == 2) ScrollView::OnDrag(event);
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapCloudView)
REGISTER_COMPONENT(Ivra::Scenes::Map::MapScroll)
VIEW_TEMPLATE("Prefabs/Map/Main_map_cloud", Ivra::Scenes::Map::MapCloudView)
