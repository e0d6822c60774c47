/*
 * Lets a player who can't pay choose between the shop and the way back. Either button only notes
 * the answer and closes the view; the answer takes effect in OnOverrideDestroy, when the dialog
 * goes, where the shop callback runs ahead of the base class's teardown.
 */
#include "scenes/battle_dialogs/cp_shortage/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "scenes/battle_dialogs/BattleDialog.h"

namespace Ivra::Scenes::Battle::Continue::CpShortage {

void Control::OnStart() {
    if (!view_) view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_popup_continue_shortage");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->btnExecute->onClick = [this] { Close(true); };
    OwnView<View>()->btnCancel->onClick = [this] { Close(false); };
}

void Control::Close(bool toShop) {
    btnStatus = toShop;
    view_->Close(0);
}

void Control::OnOverrideDestroy() {
    if (btnStatus) Own<Model>().execute();
    Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().execute = argument->execute;
    // The way back goes into the base dialog's own slot, so this Control never calls it itself.
    Own<Model>().closed = argument->executeCancel;
}

}  // namespace Ivra::Scenes::Battle::Continue::CpShortage

REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::CpShortage::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_continue_shortage", Ivra::Scenes::Battle::Continue::CpShortage::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Continue::CpShortage)
