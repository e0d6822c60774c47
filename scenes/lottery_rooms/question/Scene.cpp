/*
 * Shows a choice once more and runs its callback if the player confirms it. The scene puts the
 * choice into the model, OnStart builds the view from it, and StartControl and StopControl attach
 * and detach the two buttons. Both buttons close the dialog in the same way, so isDecided_ alone
 * carries the answer to OnOverrideDestroy.
 */
#include "scenes/lottery_rooms/question/Scene.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Gacha::Multi {
namespace Question {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Gacha/Multi/multigacha_confirm_dialog", [](View&) {}, "multigacha");
}

void View::SetupUI(const Choice& choice) {
    Setup(choice.title, "", {}, Common::Dialog::Size::Medium, false, {});
    _txtDetail->SetText(choice.detail);
    Util::ImageResourceManager::LoadFromAB(choice.picture, _imgIcon);
    SetupButton(*_btnDecision, "common_decide", onClickDecision);
    SetupButton(*_btnCancel, "common_cancel", onClickCancel);
}

void Control::OnStart() {
    // A view that is already there is kept, so another start doesn't build a second dialog.
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->SetupUI(Own<Model>().choice);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->onClickCancel = [this] { OnClosed(0); };
    OwnView<View>()->onClickDecision = [this] {
        // Only noted here; the choice's callback waits until the dialog is destroyed.
        isDecided_ = true;
        OnClosed(0);
    };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    // Both handlers capture this. They go here, and the next StartControl sets them anew.
    OwnView<View>()->onClickCancel = OwnView<View>()->onClickDecision = nullptr;
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    // After a cancel the flag is still false, and the choice is dropped without telling the
    // opener.
    if (isDecided_) Own<Model>().choice.decided();
}

}  // namespace Question

namespace TypeSelect::Confirm {
using Question::Control;
using Question::Model;
using Question::Scene;
}  // namespace TypeSelect::Confirm

namespace CharaSelect::Confirm {
using Question::Control;
using Question::Model;
using Question::Scene;
}  // namespace CharaSelect::Confirm

}  // namespace Ivra::Scenes::Gacha::Multi

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Question::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_confirm_dialog", Ivra::Scenes::Gacha::Multi::Question::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::TypeSelect::Confirm)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::CharaSelect::Confirm)
