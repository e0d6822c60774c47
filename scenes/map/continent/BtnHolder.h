#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/draw/Renderer.h"
#include "framework/core/state/Mode.h"
#include "scenes/map/continent/BtnQuest.h"

namespace Ivra::Scenes::Map {

class View;

// A stage of a continent's road, with its button.
struct MapQuestData {
    using Select = std::shared_ptr<Common::QuestSelect>;

    int32_t stageID = -1;
    int32_t roadPaintID = -1;  // how far the road is painted when the stage opens
    Engine::Vector2 bossImageBias{0, 80};
    RECORD(MapQuestData, stageID, roadPaintID, bossImageBias)

    QuestStat questStat;
    std::function<void(const Select&)> onClickQuest;

    void setButton(BtnQuest* button, int32_t mapID, int32_t index, float bias_x, float bias_y);
    // Taps are taken only while no other one is being dealt with.
    void setEvent();
    BtnQuest* getButton() const { return btnQuest; }
    const Select& getQuestSelect() const { return questStat.select; }
    int32_t getPaintID() const { return roadPaintID; }
    int32_t getStageID() const { return questStat.select->stageID; }
    void setStat(Common::QuestSquareStat stat) { questStat.squareState = stat; }
    void ChangeZoomPoint(bool isZoomOut) const { btnQuest->ChangeZoomPoint(isZoomOut); }
    void StartOpenEffect() const { btnQuest->StartOpenEffect(); }
    void CloseOpenEffect() const { btnQuest->CloseOpenEffect(); }

private:
    Engine::Ref<BtnQuest> btnQuest;
};

// The road of one map: its layout marks where the squares are, and the holder puts a button on each, paints the road up
// to a stage and lets the player's piece walk there.
class BtnHolder : public Engine::Component {
public:
    using Select = MapQuestData::Select;
    STATES(State, Wait, RouteDraw, RouteWalk, RouteWait)

    float Speed = 1;  // squares a second
    int32_t mapID = 0;
    Engine::OptionalRef<Engine::Renderer> meshRoad;
    Engine::OptionalRef<Engine::Animator> meshAnim;  // the walks
    std::vector<Engine::Ref<Engine::SceneObject>> squareRoot;
    std::vector<MapQuestData> questData;  // one a square
    RECORD(BtnHolder, Speed, mapID, meshRoad, meshAnim, squareRoot, questData)

    void Setup(const Engine::TemplateAsset& questButton, View* mapView, Engine::Transform* parent);
    void SetOnClickQuest(const std::function<void(const Select&)>& onClick);
    const std::map<int32_t, Engine::Ref<BtnQuest>>& GetBtnQuestList() const { return stage_button_dict; }
    BtnQuest* FindButton(int32_t stage_id) const;
    void SetActiveQuestBtn(int32_t stage_id, bool status);

    void initButtonStatus();
    void pushButtonStatus();
    Select getParam(int32_t stageID) const;
    void ChangeZoomPoint(bool isZoomOut);

    void initRoad();
    int32_t getOpenStageID() const;
    bool isAllClear() const;
    // Starts painting; nobody has to wait for it.
    bool setPoint(int32_t square);
    void setWalkPoint(int32_t square, std::function<void()> callback);

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void RouteDraw_Init() { count = 0; }
    void RouteDraw_Proc();
    void RouteDraw_Term() { setTextureOffset(roadIndex, 1); }
    void RouteWalk_Init();
    void RouteWalk_Proc();
    void RouteWait_Init() { count = 0; }
    void RouteWait_Proc();

    void rewardCheck();
    bool IsCovered(int32_t stageID) const;
    void EndWalk();
    void setTextureOffset(int32_t id, float val);

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::map<int32_t, Engine::Ref<BtnQuest>> stage_button_dict;
    float count = 0;
    int32_t roadIndex = 0, walkIndex = 0;  // the square up to which is painted, and that is walked to
    std::string animeName;
    std::function<void()> onWalkEnd;
};

}  // namespace Ivra::Scenes::Map
