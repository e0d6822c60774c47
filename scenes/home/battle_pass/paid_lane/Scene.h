#pragma once

#include "battle/flow/TutorialDialogArgument.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Home.BattlePass.PaidLaneDialog": explains the second lane of rewards to whoever is about to buy it for the
// first time. One button leads on to the shop; closing it doesn't.
namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    Tutorial::Dialog::Argument lesson;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn, nexSceneBtn;
    Engine::Ref<Engine::Text> headerText;
    DERIVED_RECORD(View, Dialog::View, closeBtn, nexSceneBtn, headerText)

    std::function<void()> onClickNextScene;

    using Dialog::View::Setup;
    void Setup(const Tutorial::Dialog::Argument& lesson);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Tutorial::Dialog::Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Tutorial::Dialog::Argument> argument);
};

}  // namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog
