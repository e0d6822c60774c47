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
