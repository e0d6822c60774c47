/*
 * Declares an overlay built on two others: its view and control extend those of the quest
 * selection, its model and scene those of the common dialog. The view adds the tower's banner and
 * texts to what it inherits, and the control replaces the base's start, setup, choice of a quest
 * and help. The scene takes its input as a shared Argument through ReceiveArgument.
 */
#pragma once

#include "scenes/map/select/Scene.h"

// The overlay "Map.Quest.SelectTower": the tower that stands now, how high the player has climbed, and the floors that
// are open to him. Some of these lead past several others.
namespace Ivra::Scenes::Map::Quest::SelectTower {

using Select::QuestBtnView;

// Holds both tower records by shared pointer, so they live at least as long as the model does.
class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::TowerData> tower_data;
    std::shared_ptr<Common::TowerBaseData> tower_base;
    Select::Argument::Callback callback;
};

// setData can be const because it changes the objects that the references point to, not the
// references.
struct TowerView {
    Engine::OptionalRef<Engine::Button> button;  // the banner
    Engine::Ref<Engine::Image> bannerImage;
    Engine::OptionalRef<Engine::Text> txtReachedFloor, txtMaxFloor;
    Engine::OptionalRef<Engine::Button> buttonReward;
    Engine::OptionalRef<Engine::Text> txtRemainingTime;
    Engine::Ref<Engine::Transform> rootQuest, rootSkipQuest;
    Engine::OptionalRef<Engine::SceneObject> imgClear;
    RECORD(TowerView, button, bannerImage, txtReachedFloor, txtMaxFloor, buttonReward, txtRemainingTime, rootQuest,
           rootSkipQuest, imgClear)

    void setData(const Http::Tower::TowerBase& tower_base, const Http::Tower::TowerInfo& tower_data) const;
};

class View : public Select::View {
public:
    TowerView towerView;
    DERIVED_RECORD(View, Select::View, towerView)

    static View* Create();
    // The tower's base record must exist, being passed by reference, while the pointer leaves room
    // for a caller without tower_data.
    void SetupQuestData(const Common::TowerBaseData& tower_base, const Common::TowerData* tower_data);
    bool SkipQuestInQuestList() const;
};

class Control : public Select::Control {
public:
    void OnStart() override;
    void Setup() override;

protected:
    void EntryQuestSelect(QuestBtnView& button) override;
    void OnClickHelp() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::SelectTower
