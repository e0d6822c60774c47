/*
 * Runs the account reset as a chain of questions. Ticking the box enables the reset button, its
 * click opens a last confirmation, and button 1 there deletes the player and opens a closing
 * notice. Once that is answered, the control enters Term, whose handler changes to the scene
 * "Boot".
 */
#include "scenes/startup/title/AccountReset.h"

#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/ConnectServices.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Title::AccountReset {

using Common::Dialog::Button;
using Common::Dialog::Buttons;
using Common::Dialog::Size;

// View

View* View::Create() {
    return CreateReady<View>("Prefabs/Title/account_reset", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Setup(std::nullopt, "", {}, Size::Default, {});
    SetupButton(*btnCancel, "common_cancel", onClickCancel);
    SetupButton(*btnCommonAccountReset, "reset_btn", onClickAccountReset);
    // Set before the listener is attached, so this first value isn't reported as a change.
    toggleCheck->SetOn(false);
    toggleCheck->onValueChanged.AddListener(this, [this](bool isTicked) {
        // Looks up the callback at each change, since the control sets it in StartControl and
        // takes it away in StopControl. Between those a tick has no effect.
        if (const auto callback = onToggleCheck) callback(isTicked);
    });
}

// Control

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    OwnView<View>()->onClickCancel = [this] { OnClickClose(); };
    OwnView<View>()->UpdateButtonActive(false);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->onClickAccountReset = [this] { OnClickAccountReset(); };
    OwnView<View>()->onToggleCheck = [this](bool isTicked) { OnToggleCheck(isTicked); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    // Without a view there are no callbacks to take back.
    if (!view_) return;
    OwnView<View>()->onClickAccountReset = nullptr;
    OwnView<View>()->onToggleCheck = nullptr;
}

void Control::OnClickAccountReset() {
    // Asks the box itself and doesn't rely on the button being disabled: an unticked box leads to
    // a notice, and nothing is deleted.
    if (!OwnView<View>()->GetToggleCheck()) {
        return Common::Dialog::Open("reset_faild_title", "reset_faild_msg", {}, Size::Default, {Button::Close()});
    }
    // The answer comes later, so the control is held by a Ref and tested before use. An answer
    // other than 1 changes nothing.
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (self && button == 1) self->AccountResset();
    };
    Common::Dialog::Open("reset_last_title", "reset_last_msg", answered, Size::Default, Button::OkCancel());
}

void Control::AccountResset() {
    IVKT::Common::ConnectServices::current.deletePlayer();
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->mode_->set(State::Term);
    };
    Common::Dialog::Open("reset_after_title", "reset_after_msg", closed, Size::Default, {Button::ReStart()});
}

void Control::Term_Init() { ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot"); }

}  // namespace Ivra::Scenes::Title::AccountReset

REGISTER_COMPONENT(Ivra::Scenes::Title::AccountReset::View)
VIEW_TEMPLATE("Prefabs/Title/account_reset", Ivra::Scenes::Title::AccountReset::View)
REGISTER_SCENE(Ivra::Scenes::Title::AccountReset)
