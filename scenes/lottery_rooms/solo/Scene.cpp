/*
 * Extends the common item dialog with a caution that the player has to tick before he can draw
 * alone. SetupUI lets the base fill in the item first, then ties the execute button to the toggle,
 * so unticking masks it again.
 */
#include "scenes/lottery_rooms/solo/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo {

View* View::Create() {
    return CreateReady<View>("Prefabs/Gacha/Multi/multigacha_popup_item_dialog_solo", [](View&) {});
}

void View::SetupUI(const Common::PopupItemUseCommon::Use& use) {
    Common::PopupItemUseCommon::View::SetupUI(use);
    txtCaution->SetText(ZLKIT::Text::Manager::GetText("multigacha_consume_solo_caution"));
    // Comes after the base setup, so that the button starts masked whatever that did to it.
    btnExecute->EnableButton(false);
    toggleConfirmCheck->onValueChanged.AddListener(this, [this](bool isOn) { btnExecute->EnableButton(isOn); });
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->SetupUI(Own<Model>().use);
}

}  // namespace Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_popup_item_dialog_solo",
              Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo)
