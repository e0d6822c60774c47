#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/result/amulet/AmuletView.h"
#include "scenes/result/amulet/Argument.h"

// The scene "Result.Amulet": the party's leader gets one of the amulets that a battle has brought; the others are
// exchanged for items. It follows the result, or the start of the application when the player had left before he chose.
// What he has to choose from lies in the settings until then. There is no way back from here.
namespace Ivra::Scenes::Result::Amulet {

class Scene;

class Model : public IVKT::Scene::ModelBase {
public:
    std::vector<std::shared_ptr<Common::AmuletData>> amuletList;  // one for each that was dropped
};

// An amulet to choose. A second tap takes the choice back.
class AmuletItemView : public AmuletView {
public:
    std::function<void(int32_t index, bool isSelected)> onValueChanged;

    Engine::Ref<IVKT::GUI::CustomToggle> toggle;
    DERIVED_RECORD(AmuletItemView, AmuletView, toggle)

    void Refresh(int32_t index, const Common::AmuletData& amulet, bool isSelected);

protected:
    void OnFirstFrame() override;

private:
    int32_t itemIndex = -1;
};

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::Image> charaIcon;  // the leader
    Engine::Ref<AmuletView> before;        // what he wears
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::TemplateOf<AmuletItemView> row;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide, btnExchange;
    Engine::Ref<Engine::SceneObject> objDialog;  // all that makes room for the offer of another battle
    RECORD(View, charaIcon, before, reuseScroll, row, btnDecide, btnExchange, objDialog)

    static View* Create();
    void LoadLeaderIcon();
    void EnableDecideButton(bool enable) { btnDecide->EnableButton(enable, !enable); }
};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Confirm, EquipAnim, Exchange, Retry, Term)

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;
    Engine::Ref<View> view_;

    void OnStart();
    void OnOverrideDestroy();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Confirm_Init();
    void EquipAnim_Init();
    void Exchange_Init();
    void Retry_Init();
    void Term_Init();

    void Setup();
    void ShowRow(int32_t index, Engine::SceneObject& row);
    void OnToggleChange(int32_t index, bool isSelected);
    void OnClickExchange();
    // The server exchanges all amulets but this one. After a refusal the player is where he was.
    void RequestAmuletEquip(int32_t amuletId, State before, std::function<void()> accepted);
    std::function<void(int32_t)> GoTo(State next);

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::vector<std::shared_ptr<Http::Result::RewardItem>> exchangeItems_;  // what the other amulets have brought
    int32_t selectedItemIdx = -1;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::Amulet
