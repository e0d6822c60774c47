#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "data/cards/MapElement.h"
#include "data/cards/QuestProgress.h"
#include "engine/assets/Template.h"
#include "engine/object/OptionalRef.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/map/continent/Clouds.h"
#include "scenes/map/continent/MapContinentHolder.h"
#include "scenes/map/continent/MapDrag.h"

namespace Ivra::Scenes::Map {

class BtnQuest;

// The world as continents along painted roads: each stage is a button, the player drags the world under the camera, and
// his piece walks from stage to stage. Everyone reaches the layout through its one instance and by the stages' ids;
// whatever is unknown answers with nothing, zero or -1.
class View : public IVKT::Scene::ViewBase {
public:
    using QuestSquareStat = Common::QuestSquareStat;
    using Select = std::shared_ptr<Common::QuestSelect>;
    using Vector3 = Engine::Vector3;

    static constexpr int32_t defaultStageID = 1000001;

    // What the layout brings along.
    Engine::Ref<MapTarget> mapTarget;
    Engine::OptionalRef<MapDrag> mapDrag;
    std::vector<Engine::Ref<MapContinentHolder>> continents;
    Engine::FontAsset FlowerFont;
    Engine::Ref<Engine::SceneObject> NewMap, objCameraFocus;
    Engine::TemplateAsset btn_resource;
    CloudManager cloudManager;
    Engine::OptionalRef<Engine::SceneObject> FlowerFukidashi;
    Engine::Ref<Engine::Transform> bgCloudRoot;
    bool isDebugMap = false;
    RECORD(View, mapTarget, mapDrag, continents, FlowerFont, NewMap, objCameraFocus, btn_resource, cloudManager,
           FlowerFukidashi, bgCloudRoot, isDebugMap)

    // Opens the layout with the player's areas and stages. They appear as soon as their objects are loaded.
    static View* Create();
    // For screens that only turn the map to a stage, or hide it.
    static View* getInstance() { return instance; }
    static Vector3 DEFAULT_MAP_POS();
    void ObjectDisp(bool isShown) { NewMap->SetActive(isShown); }
    std::function<void(const Select&)> setLookStage;
    void SetLookStage(const Select& stage) const {
        if (setLookStage) setLookStage(stage);
    }

    // The camera.
    MapContinentHolder* GetContentHolder(int32_t mapId) const;
    Vector3 GetAreaPos(int32_t mapId, int32_t areaIndex) const;
    Vector3 GetMapCameraFocusPosition() const { return objCameraFocus->transform->Position(); }
    void SetTarget(float x, float y, float z, float lerp);
    void ResetTarget(float lerp);
    void setEnableInput(bool isEnabled);
    void DialogOpen(bool isOpen);
    void Setup();
    static void setProjectionMode_isOrthographic(bool isOrthographic);

    // Stages and their buttons.
    void addBtnQuestDic(int32_t stageId, BtnQuest* button);
    BtnQuest* getBtnQuest(int32_t stageId) const;
    Vector3 getBtnQuestPos(int32_t stageId) const;
    Select getMapStat(int32_t stageId) const;
    int32_t getDefaultStageID() const;
    int32_t getDefaultMapStageID(MapElement map) const;
    int32_t getLastMapStageID(MapElement map) const;
    void SetQuestAllButtonEnable(bool isEnabled);
    // Leaves only the buttons with this quest, and looks at them.
    void SetQuestButtonEnable(int32_t questId);
    void enableQuestBtn(bool isEnabled);
    Engine::SceneObject* getBtnObject();
    void releaseBtnObj();
    void CloseOpenEffect(int32_t stageId);
    void pushButtonStatus();

    // The player's piece and the roads.
    void updatePlayerPos(const Common::QuestSelect& stage);
    static Vector3 getPlayerPos();
    bool setPaintStage(int32_t stageId);
    void setWalkStage(int32_t stageId, std::function<void()> callback);
    void initRoadStat();

    // Zoom, clouds and the sky.
    void OnZoomChangeAction(MapTarget::ZOOM zoom);
    void initZoomFukidashiStat();
    void ChangeZoomPoint(bool isZoomedOut);
    bool IsZoomOut() const { return isZoomOut; }
    void cloudCheck() { cloudManager.cloudCheck(); }
    void SetCloudDisp(bool isShown) { cloudManager.dispOn(isShown); }
    void loadBGCloud();
    const Engine::FontAsset& getFlowerFont() const { return FlowerFont; }
    void clearFont() { FlowerFont = nullptr; }
    Engine::SceneObject* getFlowerFukidashi() const { return FlowerFukidashi; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    Engine::Routine Build();
    Engine::Routine LoadSky();

    static inline Engine::Ref<View> instance;

    std::map<int32_t, Engine::Ref<BtnQuest>> btnQuestList;  // by stage
    Engine::Ref<Engine::SceneObject> btn_resourceObj, bgCloudObj;
    bool isZoomOut = false;
};

}  // namespace Ivra::Scenes::Map
