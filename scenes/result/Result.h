#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/flow/ResultArgument.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Http::Result {
struct RewardItem;
}
namespace Ivra::Scenes::Common {
class BattleData;
}

// The scene "Result": how the battle ended, and what it has brought.
namespace Ivra::Scenes::Result {

class Scene;

class Model : public IVKT::Scene::ModelBase {
public:
    bool isWin = false;
};

class RewardView : public Engine::Component {
public:
    void Show(const Http::Result::RewardItem& reward);

protected:
    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Engine::Text> txtNum;

public:
    RECORD(RewardView, icon, txtNum)
};

class View : public IVKT::Scene::ViewBase {
public:
    static constexpr size_t RewardNum = 8;

    Engine::Ref<Engine::SceneObject> contents;  // hidden until the server has the result
    Engine::Ref<Engine::SceneObject> winRoot, loseRoot;
    Engine::Ref<Engine::Text> txtQuestName, txtExp, txtRankUp, txtWords, txtNoReward;
    std::array<Engine::Ref<RewardView>, RewardNum> rewards;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBack;
    RECORD(View, contents, winRoot, loseRoot, txtQuestName, txtExp, txtRankUp, txtWords, txtNoReward, rewards, btnBack)

    void Show(const Common::BattleData& battle, bool isWin);
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;
    Engine::Ref<View> view_;

    void OnStart();
    static void Leave();

private:
    void Show();
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { model_->isWin = argument->isWin_; }
};

}  // namespace Ivra::Scenes::Result
