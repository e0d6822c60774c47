#pragma once

#include <vector>

#include "data/cards/ItemData.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Home.BattlePass.MultiRewardDialog": all rewards of a rank that has several.
namespace Ivra::Scenes::Home::BattlePass::MultiRewardDialog {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    explicit Argument(std::vector<Common::RewardData> rewards) : rewards(std::move(rewards)) {}
    std::vector<Common::RewardData> rewards;
};

class Model : public Dialog::Model {
public:
    std::vector<Common::RewardData> Rewards;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> contentRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> cancelBtn;
    DERIVED_RECORD(View, Dialog::View, contentRoot, cancelBtn)

    using Dialog::View::Setup;
    void Setup(const std::vector<Common::RewardData>& rewards);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::BattlePass::MultiRewardDialog
