#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/MapElement.h"
#include "data/resources/BundleLoad.h"
#include "engine/assets/Template.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"

namespace Ivra::Http::Quest {
struct Area;
}
namespace Ivra::Scenes::Common {
struct QuestSelect;
}

namespace Ivra::Scenes::Map {

class BtnHolder;
class Control;
class View;

// One placed area, with the text that may stand on it.
struct areaPartsObj {
    areaPartsObj() = default;
    explicit areaPartsObj(Engine::SceneObject* chip);

    Engine::Ref<Engine::SceneObject> obj;
    Engine::Ref<Engine::Text> text;
};

// One map of the continent layout. It sets the areas' objects onto their anchors, by their level, and hands on what the
// view asks of the map's buttons and road.
class MapContinentHolder : public Engine::Component {
public:
    using AreaPtr = std::shared_ptr<Http::Quest::Area>;
    using AreaBundles = std::vector<std::pair<AreaPtr, Util::Ab::DataPtr>>;

    std::string ContinentName;
    MapElement mapID = MapElement::None;
    int32_t totalBlock = 4;
    std::vector<Engine::Ref<Engine::SceneObject>> ChipPos;  // area 1 lies on the first
    Engine::TemplateAsset stageHolder;                      // its BtnHolder
    RECORD(MapContinentHolder, ContinentName, mapID, totalBlock, ChipPos, stageHolder)

    // Setting up. Replacing an area's object takes a few frames.
    void Init(View* view, Control* control);
    Util::Ab::DataPtr GetAreaObjectAbData(const Http::Quest::Area& area) const;
    AreaBundles GetLoadAreaObjectData(const std::vector<AreaPtr>& areas) const;
    void CallbackAreaAbLoad(const AreaBundles& areas);
    void SetupAreaObject(const Http::Quest::Area& area, const Engine::TemplateAsset& chip);
    void SetupStageObject(const Engine::TemplateAsset& stageHolder, const Engine::TemplateAsset& questButton);
    void replaceChip(int32_t area_id);
    void removeChip(int32_t areaId);
    bool isLoadEnd() const { return totalLoadItem < 1; }
    void Clean();

    // For the view.
    Engine::SceneObject* GetAreaObject(int32_t area_id) const;
    Engine::Vector3 GetAreaPosition(int32_t index) const;
    Engine::Vector3 GetStagePosition(int32_t stage_id) const;
    void enableQuestBtn(bool isEnable);
    void initRoadPaint();
    void pushButtonStatus();
    bool updateRoadPaint(const Common::QuestSelect* stage);
    void updateRoadWalk(const Common::QuestSelect* stage, std::function<void()> callback);
    std::shared_ptr<Common::QuestSelect> getQuestParam(int32_t stageID) const;
    void ChangeZoomPoint(bool isZoomOut);
    int32_t getStageID(int32_t index) const;
    int32_t getLastStageID() const;
    void OnClickQuest(const std::shared_ptr<Common::QuestSelect>&) {}

protected:
    void OnDestroy() override { Clean(); }

private:
    Engine::Routine LoadChips(AreaBundles areas);

    std::map<int32_t, areaPartsObj> area_parts_dict;
    int32_t totalLoadItem = 0;  // asked for and not there yet
    Engine::Ref<Control> mapCtrl;
    Engine::Ref<View> mapView;
    Engine::Ref<BtnHolder> btnHolder;
    bool isMapDev = false;  // a map for tests, without areas
};

}  // namespace Ivra::Scenes::Map
