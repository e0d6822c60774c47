#include "scenes/home/battle_pass/paid_lane/Scene.h"

#include "assets/bundles/Manager.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog {

using TextTable = ZLKIT::Text::Manager;

void View::Setup(const Model::Page& page) {
    Setup(TextTable::GetText(page.title), "", {}, Dialog::Size::Default, {});
    const bool hasPicture = ZLKIT::Ab::Manager::GetData(page.picture) != nullptr;
    (hasPicture ? bottomText : headerText)->SetText(TextTable::GetText(page.message));
    image->gameObject->SetActive(hasPicture);
    if (hasPicture) Util::ImageResourceManager::LoadFromAB(page.picture, image);
    SetupButton(*closeBtn, "common_close", onClickClose);
    SetupButton(*nexSceneBtn, "battlepass_ad_btn_buy", onClickNextScene);
}

void Control::OnStart() {
    if (view_) return;
    const Model& model = Own<Model>();
    view_ = View::CreateReady<View>(
        "Prefabs/Home/tutorial_dialog_battlepass", [&model](View& view) { view.Setup(model.GetPage()); },
        "TutorialBattlePass");
    OwnView<View>()->onClickNextScene = [next = model.lesson.closed] {
        if (next) next(0);
    };
    const auto becomeClosable = [self = Engine::Ref<Control>(this)] {
        if (self) self->StartRoutine(self->LateSetup());
    };
    if (!model.lesson.isIngameTutorial || !model.lesson.isComplete) return becomeClosable();
    // If that fails, the lesson comes again another time.
    Tutorial::TutorialManager::GetInstance().RequestTutorialList(model.lesson.tutorial_id, becomeClosable);
}

Engine::Routine Control::LateSetup() {
    co_await Engine::Seconds{1};
    isCloseDialog = true;
}

void Control::OnBack() {
    if (isCloseDialog) Dialog::Control::OnBack();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Tutorial::Dialog::Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().lesson = *argument;
}

}  // namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog

REGISTER_COMPONENT(Ivra::Scenes::Home::BattlePass::PaidLaneDialog::View)
VIEW_TEMPLATE("Prefabs/Home/tutorial_dialog_battlepass", Ivra::Scenes::Home::BattlePass::PaidLaneDialog::View)
REGISTER_SCENE(Ivra::Scenes::Home::BattlePass::PaidLaneDialog)
