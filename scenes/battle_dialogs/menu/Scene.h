#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/dialogs/Arguments.h"
#include "scenes/battle_dialogs/AchievePart.h"
#include "scenes/battle_dialogs/DropItems.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
class QuestData;
struct MissionData;
class WaveData;
}  // namespace Ivra::Scenes::Common

// The scene "Battle.Menu": which quest this is, its tasks and their rewards, and what the enemies have dropped so far.
// From here the player can give the battle up.
namespace Ivra::Scenes::Battle::Menu {

namespace Dialog = Scenes::Common::Dialog;
using Model = Dialog::Model;

class View : public Dialog::View {
public:
    using Missions = std::vector<std::shared_ptr<Scenes::Common::MissionData>>;

    static constexpr size_t RewardNum = 3;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose, btnRetire;
    Engine::Ref<Engine::Image> imgStageElement;  // of the enemy at the quest's end
    Engine::Ref<Engine::Text> txtStageName, txtQuestDesc;
    std::vector<Engine::Ref<Scenes::Common::AchievePart>> achieves;
    std::array<Engine::Ref<Engine::Text>, RewardNum> txtItemName, txtItemNum;  // a reward's root is their parent
    Engine::Ref<ZLKIT::GUI::ReuseScroll> scroll;
    Engine::Ref<Engine::SceneObject> noItemObj;
    Engine::Ref<Engine::SceneObject> starRoot;  // of the tasks
    DERIVED_RECORD(View, Dialog::View, btnClose, btnRetire, imgStageElement, txtStageName, txtQuestDesc, achieves,
                   txtItemName, txtItemNum, scroll, noItemObj, starRoot)

    using Dialog::View::Setup;
    void Setup();
    void SetHeaderInfo(const Scenes::Common::QuestData& quest, const Scenes::Common::WaveData* lastWave);
    // `clears` are the tasks that this battle has fulfilled, `cleared` those of earlier ones.
    void SetAchievements(const Missions& missions, const std::vector<int32_t>& clears,
                         const std::vector<int32_t>& cleared);
    void SetRewordItems(int64_t packId);

    static DropItems::Entries GetDropItems() { return DropItems::Current(true); }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override { view_->Close(-1); }  // seen going out; the buttons close it at once
    void OnClickClose() override;

private:
    static void OnClickRetire();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::Menu
