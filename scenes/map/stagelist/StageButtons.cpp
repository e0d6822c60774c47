/*
 * Makes the buttons and placeholder objects for single stages and says what a click on them does.
 * The stage View carries a shared QuestSelect and hands it to onClickQuest, which Control fills
 * with a handler that opens the scene "Map.Quest.Select". MapStageBtnView is separate from these
 * two: it shows the name of a map or a quest and passes its own QuestSelect to onClickSelect.
 */
#include "scenes/map/stagelist/StageButtons.h"

#include <utility>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/map/select/Argument.h"

namespace Ivra::Scenes::Map::Stage {

using Util::Context;

View* View::Create(Engine::Transform* parent, MapElement mapId, int32_t stageId, float x, float y, float scale) {
    // The prefab's size at scale 1; a scale of 2 gives 0.5 on each axis.
    constexpr float kSize = 0.25f;
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/UI/btn_quest", parent, "Map");
    if (!view) return nullptr;
    view->mapId = mapId;
    view->stageId = stageId;
    view->select = std::make_shared<Common::QuestSelect>();
    view->select->mapID = mapId;
    view->select->stageID = stageId;
    view->transform->SetLocalPosition({x, y, 0});
    view->transform->SetLocalScale({kSize * scale, kSize * scale, kSize * scale});
    return view;
}

void View::OnCreate() {
    btnQuest->onClick.Add([this] {
        // onClickQuest is looked up at the click, so Control can switch the button on and off by
        // setting or clearing it.
        if (onClickQuest) onClickQuest(select);
    });
}

Control* Control::Create(MapElement mapId, int32_t stageId) {
    // Map 3 and stage 7 give "quest_menu_mapId3_stageId7". The name is the key by which the next
    // call finds the old object.
    const std::string name = Engine::Format("quest_menu_mapId{0}_stageId{1}", {static_cast<int32_t>(mapId), stageId});
    Engine::Transform* const root = Context::Instance()->transform;
    if (Engine::Transform* const old = root->Find(name)) Engine::SceneObject::Destroy(old->gameObject);
    return Engine::SceneObject::Create(name, root)->AddComponent<Control>();
}

void Control::Setup() {
    // Finds a View only if one sits on the same object. On the bare object that Create makes there
    // is none, and both event methods then do nothing.
    view = gameObject->GetComponent<View>();
    EnableEvents();
}

void Control::EnableEvents() {
    if (!view) return;
    view->onClickQuest = [](const View::Select& select) {
        // The argument is built at the click, so it takes SaveMapStatus as it is then, not as it
        // was when the events were enabled.
        ZLKIT::Scene::Manager::AddScene(
            "Map.Quest.Select", std::make_shared<Quest::Select::Argument>(Context::data().SaveMapStatus, select));
    };
}

void Control::DisableEvents() {
    if (view) view->onClickQuest = nullptr;
}

}  // namespace Ivra::Scenes::Map::Stage

namespace Ivra::Scenes::Map {

MapStageBtnView* MapStageBtnView::Create(Engine::Transform* root) {
    auto* const view = ZLKIT::GUI::Manager::Create<MapStageBtnView>("Prefabs/Map/map_select_btn", root);
    if (!view) return nullptr;
    view->button->onClick.Add([view] {
        if (view->onClickSelect) view->onClickSelect(view->quest_select);
    });
    return view;
}

void MapStageBtnView::SetupMapView(int32_t mapId) {
    // Writes into the record the button holds. After SetupStageView that is the caller's own, so
    // the change is seen there too.
    quest_select->mapID = static_cast<MapElement>(mapId);
    txt->SetText(Util::Context::data().GetMapName(mapId));
}

void MapStageBtnView::SetupStageView(Select select) {
    quest_select = std::move(select);
    // The selection must not be null. If it has no quest, the text stays as it was.
    if (quest_select->HasQuest()) txt->SetText(quest_select->GetQuestData()->master->quest_name);
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::Stage::View)
REGISTER_COMPONENT(Ivra::Scenes::Map::Stage::Control)
REGISTER_COMPONENT(Ivra::Scenes::Map::MapStageBtnView)
VIEW_TEMPLATE("Prefabs/_Common/UI/btn_quest", Ivra::Scenes::Map::Stage::View)
VIEW_TEMPLATE("Prefabs/Map/map_select_btn", Ivra::Scenes::Map::MapStageBtnView)
