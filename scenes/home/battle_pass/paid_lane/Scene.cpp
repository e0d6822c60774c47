#include "scenes/home/battle_pass/paid_lane/Scene.h"

#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog {

using TextTable = ZLKIT::Text::Manager;

void View::Setup(const Tutorial::Dialog::Argument& lesson) {
    const std::string page = std::to_string(lesson.tutorial_id) + "_" + std::to_string(lesson.step_id);
    Setup(TextTable::GetText("tutorial_Ingame_title_" + page), "", {}, Dialog::Size::Default, {});
    headerText->SetText(TextTable::GetText("tutorial_Ingame_msg_" + page));
    SetupButton(*closeBtn, "common_close", onClickClose);
    SetupButton(*nexSceneBtn, "battlepass_ad_btn_buy", onClickNextScene);
}

void Control::OnStart() {
    if (view_) return;
    const Tutorial::Dialog::Argument& lesson = Own<Model>().lesson;
    view_ = View::CreateOnce<View>(
        "Prefabs/Home/tutorial_dialog_battlepass", [&lesson](View& view) { view.Setup(lesson); }, "TutorialBattlePass");
    OwnView<View>()->onClickNextScene = [next = lesson.closed] {
        if (next) next(0);
    };
    // If that fails, the lesson comes again another time.
    if (lesson.isIngameTutorial && lesson.isComplete)
        Tutorial::TutorialManager::GetInstance().RequestTutorialList(lesson.tutorial_id, {});
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Tutorial::Dialog::Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().lesson = *argument;
}

}  // namespace Ivra::Scenes::Home::BattlePass::PaidLaneDialog

REGISTER_COMPONENT(Ivra::Scenes::Home::BattlePass::PaidLaneDialog::View)
VIEW_TEMPLATE("Prefabs/Home/tutorial_dialog_battlepass", Ivra::Scenes::Home::BattlePass::PaidLaneDialog::View)
REGISTER_SCENE(Ivra::Scenes::Home::BattlePass::PaidLaneDialog)
