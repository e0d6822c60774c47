#pragma once

#include "scenes/tutorial/dialog/Scene.h"

// The scene "Home.BattlePass.PaidLaneDialog": explains the second lane of rewards to whoever is about to buy it for the
// first time. One button leads on to the shop; closing it doesn't.
namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog {

namespace Dialog = Common::Dialog;

using Model = Tutorial::Dialog::Model;

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn, nexSceneBtn;
    Engine::Ref<Engine::Text> headerText, bottomText;  // the message alone, or below the picture
    Engine::Ref<Engine::Image> image;
    DERIVED_RECORD(View, Dialog::View, closeBtn, nexSceneBtn, headerText, bottomText, image)

    std::function<void()> onClickNextScene;

    using Dialog::View::Setup;
    void Setup(const Model::Page& page);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnBack() override;

private:
    Engine::Routine LateSetup();

    bool isCloseDialog = false;  // the player has had time to see it
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Tutorial::Dialog::Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Tutorial::Dialog::Argument> argument);
};

}  // namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog
