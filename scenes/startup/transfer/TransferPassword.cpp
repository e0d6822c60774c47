#include "scenes/startup/transfer/TransferPassword.h"
#include "scenes/common/dialog/Model.h"

#include "data/context/Context.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/net/login/Calls.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Title::AccountTransfer::Setting {

using Common::Dialog::Button;
using Common::Dialog::Size;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

// View

View* View::Create() {
    return CreateReady<View>("Prefabs/Title/account_transfer_setting", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Setup(std::nullopt, "", {}, Size::Default, {});
    txtTransferId->SetText(Context::TransferId());
    iFieldPass->SetText(Context::TransferPassword());
    SetupButton(*btnCopyTransferId, "transfer_set_pass_copy_btn", onClickCopyTransferId);
    SetupButton(*btnCommonPassSetting, "transfer_set_pass_btn", onClickPassSetting);
    SetupButton(*btnCancel, "common_close", onClickClose);
    const auto listen = [this](Engine::InputField& field, std::function<void(const std::string&)> View::*callback) {
        field.onEndEdit.AddListener(this, [this, callback](const std::string& text) {
            if (const auto run = this->*callback) run(text);
        });
    };
    listen(*iFieldPass, &View::onValueChangedPass);
    listen(*iFieldPassRe, &View::onValueChangedPassRe);
    SetContentsText(TextTable::GetText("transfer_set_pass_contents_input"));
    UpdateInputPassRe(false);
}

void View::UpdateInputPassRe(bool isEnabled) {
    iFieldPassRe->SetInteractable(isEnabled);
    if (!isEnabled) iFieldPassRe->SetText("");
}

// Control

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    connect_ = std::make_unique<Connect>();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    view.onClickCopyTransferId = &OnClickCopyTransferId;
    view.onClickPassSetting = [this] { OnClickPassSetting(); };
    view.onValueChangedPass = [this](const std::string& text) { OnValueChangedPass(text); };
    view.onValueChangedPassRe = [this](const std::string& text) { OnValueChangedPassRe(text); };
    view.UpdateButtonPassSetting(false);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    if (closesNext_) view_->Close(-1);
}

void Control::OnClickClose() {
    if (Context::TransferPassword() == OwnView<View>()->GetiFieldPassValue()) return view_->Close(-1);
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (self && button == 1) self->CloseNext();
    };
    Common::Dialog::Open("transfer_confirm_title", "transfer_confirm_message", answered, Size::Default,
                         Button::OkCancel());
}

void Control::OnClickCopyTransferId() {
    Common::Dialog::Open("common_confirm", "common_copy_transfer_id", {}, Size::Default, {Button::Close()});
    ZLKIT::Common::NativePlugin::Clipboard::SetTextToClipboard(Context::TransferId());
}

void Control::OnValueChangedPass(const std::string& text) {
    password = text;
    checkPass();
}

void Control::OnValueChangedPassRe(const std::string& text) {
    password_re = text;
    checkPass();
}

void Control::checkPass() {
    const size_t length = Engine::Utf16Length(password);
    const bool isUsable = length >= kShortest && length <= kLongest;
    if (!isUsable) password_re.clear();
    const bool isRepeated = isUsable && password_re == password;
    if (!view_) return;  // the dialog has gone while he typed
    View& view = *OwnView<View>();
    view.UpdateInputPassRe(isUsable);
    view.UpdateButtonPassSetting(isRepeated);
    view.SetContentsText(TextTable::GetText(!isUsable             ? "transfer_set_pass_contents_input"
                                            : password_re.empty() ? "transfer_set_pass_contents_re_input"
                                            : isRepeated          ? "transfer_set_pass_contents_input_successes"
                                                                  : "transfer_set_pass_contents_input_error"));
}

void Control::OnClickPassSetting() {
    RequestUserProfile([this] {
        const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
            if (self) self->CloseNext();
        };
        Common::Dialog::Open("transfer_set_pass_successes_title", "transfer_set_pass_successes_msg", closed,
                             Size::MediumLarge, {Button::Close()});
    });
}

void Control::RequestUserProfile(std::function<void()> next) {
    const auto answered = [self = Engine::Ref<Control>(this), next, sent = password](const auto& answer, int32_t) {
        if (!answer) return;
        if (self) next();
        Context::SetTransferPassword(sent);
    };
    connect_->RequestSetTransferPass(Context::TransferId(), password, Context::Uuid(),
                                     Connect::CreateSecureId(Context::Account(), Connect::Salt()), answered);
}

}  // namespace Ivra::Scenes::Title::AccountTransfer::Setting

REGISTER_COMPONENT(Ivra::Scenes::Title::AccountTransfer::Setting::View)
VIEW_TEMPLATE("Prefabs/Title/account_transfer_setting", Ivra::Scenes::Title::AccountTransfer::Setting::View)
REGISTER_SCENE(Ivra::Scenes::Title::AccountTransfer::Setting)
