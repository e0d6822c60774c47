/*
 * Shows a server message about missing stamina, with either a lone close button or a pair that
 * adds the way to the shop. The scene copies its argument into the model, OnStart creates the view
 * and fills it from there, and StartControl and StopControl bind and release the click handlers.
 * Both need the view, so OnStart has to come first.
 */
#include "scenes/map/entry/stamina/Scene.h"

#include <utility>

#include "engine/object/ClassRegistry.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Map::Quest::Entry::Stamina {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>("Prefabs/Map/starting_stamina_dialog", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Common::Dialog::View::Setup(TextTable::GetText("quest_entry.less_stm.title"), "", nullptr,
                                Common::Dialog::Size::MediumLarge, true, true, Common::Dialog::Buttons());
}

void View::SetPopUp(int32_t resCode, const std::string& errMsg) {
    // Only USER_STAMINA_LESS brings up the pair in btns and hides btnClose; every other code does
    // the reverse, so exactly one of the two sets is visible.
    const bool isForSale = resCode == ResCode::USER_STAMINA_LESS;
    txtOnly->SetText(errMsg);
    if (objResource) objResource->SetActive(false);
    btnClose->gameObject->SetActive(!isForSale);
    for (const auto& button : btns) button->gameObject->SetActive(isForSale);
    Entrance::Mark(btns[1]->gameObject, {"Shop"});
    SetupButton(*btnClose, "common_close", onClickClose);
    SetupButton(*btns[0], "common_close", onClickClose);
    SetupButton(*btns[1], "button_go_to_shop", onClickBlueBtn);
}

void Control::OnStart() {
    // The view is made once, but its content is set again on each start.
    if (!view_) view_ = View::Create();
    Setup();
}

void Control::Setup() { OwnView<View>()->SetPopUp(Own<Model>().resCode, Own<Model>().errMsg); }

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->onClickClose = [this] { OnClickClose(); };
    OwnView<View>()->onClickBlueBtn = [this] { OnClickBlueBtn(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->onClickClose = nullptr;
    OwnView<View>()->onClickBlueBtn = nullptr;
}

void Control::OnClickClose() {
    Common::Dialog::Control::OnClickClose();
    // Taking the callback out of the model before calling it means that a second close finds
    // nothing and cannot run it twice.
    if (const auto closed = std::exchange(Own<Model>().callbackCloseDialog, nullptr)) closed();
}

void Control::OnClickBlueBtn() {
    // Without a shop to go to, the player is told so and this dialog stays open. Neither path here
    // touches callbackCloseDialog.
    if (!Entrance::Exists("Shop")) return Entrance::SayClosed();
    IVKT::Scene::SceneBase::ChangeSceneTransition("Shop", {}, nullptr, {}, true);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().resCode = argument->resCode;
    Own<Model>().errMsg = argument->errMsg;
    Own<Model>().callbackCloseDialog = argument->callbackCloseDialog;
}

}  // namespace Ivra::Scenes::Map::Quest::Entry::Stamina

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Entry::Stamina::View)
VIEW_TEMPLATE("Prefabs/Map/starting_stamina_dialog", Ivra::Scenes::Map::Quest::Entry::Stamina::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Entry::Stamina)
