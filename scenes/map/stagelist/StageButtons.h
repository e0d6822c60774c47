#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "data/cards/MapElement.h"
#include "data/cards/QuestData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"

// Buttons for stages that stand by themselves, outside the lists.

namespace Ivra::Scenes::Map::Stage {

class View : public IVKT::Scene::ViewBase {
public:
    using Select = std::shared_ptr<Common::QuestSelect>;

    Engine::Ref<Engine::Button> btnQuest;
    RECORD(View, btnQuest)

    MapElement mapId = MapElement::None;
    int32_t stageId = -1;
    Select select;
    std::function<void(const Select&)> onClickQuest;

    static View* Create(Engine::Transform* parent, MapElement mapId, int32_t stageId, float x, float y, float scale);

protected:
    void OnCreate() override;
};

// Lets such a button open the list of its stage's quests.
class Control : public Engine::Component {
public:
    Engine::Ref<View> view;
    RECORD(Control)

    // For a stage without a button: an object that keeps its place. There is one for each stage.
    static Control* Create(MapElement mapId, int32_t stageId);
    void Setup();
    void EnableEvents();
    void DisableEvents();

protected:
    void OnFirstFrame() override { Setup(); }
};

}  // namespace Ivra::Scenes::Map::Stage

namespace Ivra::Scenes::Map {

// Names a map, or a stage by its quest.
class MapStageBtnView : public Engine::Component {
public:
    using Select = std::shared_ptr<Common::QuestSelect>;

    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Text> txt;
    RECORD(MapStageBtnView, button, txt)

    std::function<void(const Select&)> onClickSelect;
    Select quest_select = std::make_shared<Common::QuestSelect>();

    static MapStageBtnView* Create(Engine::Transform* root);
    void SetupMapView(int32_t mapId);
    void SetupStageView(Select select);
};

}  // namespace Ivra::Scenes::Map
