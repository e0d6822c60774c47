#include "scenes/startup/transfer/Inheriting.h"

#include "api/account/Account.h"
#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/startup/AppleID.h"
#include "scenes/startup/title/Connect.h"
#include "scenes/startup/transfer/SendTransfer.h"

namespace Ivra::Scenes::Setting::Inheriting {

using IVKT::Scene::UI::Indicator;
using Util::Context;
using LoginManager = ZLKIT::Login::Manager;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Title::AccountTransfer::Send;

// Connect

void Connect::RequestAccountTransferAppleIDRegister(const std::string& uuid, const std::string& account,
                                                    const std::string& digestSalt, Callback callback,
                                                    Common::Dialog::Closed closed) {
    AppleID::Manager* const apple = AppleID::Manager::Instance();
    if (!apple) return AppleID::Manager::OnLoginFailed("", std::move(closed));
    const auto signedIn = [secureId = CreateSecureId(account, digestSalt), uuid,
                           callback](const AppleID::UserInfo& user) {
        IVKT::Common::Connect::Request(
            Http::AccountTransfer::AccountTransferAppleIDRegisterRequest::Create(user.token, secureId, uuid), callback);
    };
    apple->Login(signedIn, [closed](const std::string& error) { AppleID::Manager::OnLoginFailed(error, closed); });
}

// Model

namespace {

Model::ResultArgument Told(const char* messageKey, Common::Dialog::Closed closed) {
    return std::make_shared<Common::Dialog::Argument>(
        TextTable::GetText("common_confirm"), TextTable::GetText(messageKey), std::move(closed),
        Common::Dialog::Size::Default, Common::Dialog::Buttons{Common::Dialog::Button::Close()});
}

}  // namespace

Model::ResultArgument Model::CreateArgumentFinishedRegisterTwitter(bool isDone, Common::Dialog::Closed closed) {
    return Told(isDone ? "setting_twitter_inheriting_success" : "setting_twitter_inheriting_failed", std::move(closed));
}

Model::ResultArgument Model::CreateArgumentFinishedUnregisterTwitter(bool isDone, Common::Dialog::Closed closed) {
    return Told(isDone ? "setting_twitter_inheriting_cancel_success" : "setting_twitter_inheriting_cancel_failed",
                std::move(closed));
}

Model::ResultArgument Model::CreateArgumentFinishedRegisterAppleID(bool isDone, Common::Dialog::Closed closed) {
    return Told(isDone ? "setting_apple_inheriting_success" : "setting_apple_inheriting_failed", std::move(closed));
}

// View

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Setting/Inheriting/inheriting", [](View& view) { view.Setup(); }, "Setting.Dialog");
}

void View::Setup() {
    Setup(TextTable::GetText("setting_inheriting"), "", {}, Common::Dialog::Size::Default, {});
    SetupButton(*btnPassword, "setting_password_inheriting", onClickPasswordRegister);
    SetupButton(*btnApple, "setting_apple_inheriting", onClickAppleRegister);
    btnApple->gameObject->SetActive(AppleID::Manager::IsAvailable());
    btnTwitter->gameObject->SetActive(ZLKIT::Twitter::SignIn::Current().IsAvailable());
    if (ZLKIT::Twitter::SignIn::Current().sessionUserId()) {
        SetupButton(*btnTwitter, "setting_twitter_inheriting_cancel", onClickTwitterUnRegister);
    } else {
        SetupButton(*btnTwitter, "setting_twitter_inheriting", onClickTwitterRegister);
    }
}

// Control

void Control::OnStart() {
    if (!connect_) connect_ = std::make_unique<Connect>();
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    view.onClickAppleRegister = [this] { OnClickAppleRegister(); };
    view.onClickPasswordRegister = &OnClickPasswordRegister;
    view.onClickTwitterRegister = [this] { OnClickTwitterRegister(); };
    view.onClickTwitterUnRegister = [this] { OnClickTwitterUnRegister(); };
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    isOnTop_ = true;
    if (closesNext_) view_->Close(-1);
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    isOnTop_ = false;
}

void Control::CloseScreen() {
    closesNext_ = true;
    if (isOnTop_) view_->Close(-1);
}

void Control::OnClickTwitterRegister() {
    Indicator::Start();
    const auto finished = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        const auto close = [self](int32_t) {
            if (self) self->CloseScreen();
        };
        if (answer && code != LoginManager::kNotReady) {
            SceneManager::AddScene("Common.Dialog", Model::CreateArgumentFinishedRegisterTwitter(code == 0, close));
        } else {
            close(-1);
        }
        Indicator::Stop();
    };
    LoginManager::Instance()->RegistAccountTransferAsync(
        &Send, finished, Own<Model>().Twitter().GetAccountTransferRegist(), Title::Connect::Salt());
}

// The screen is gone when the answer comes.
void Control::OnClickTwitterUnRegister() {
    Indicator::Start();
    const auto finished = [](const auto& answer, int32_t code, const std::string&) {
        if (answer && code != LoginManager::kNotReady) {
            if (code == 0) ZLKIT::Twitter::SignIn::Current().logOut();
            SceneManager::AddScene("Common.Dialog", Model::CreateArgumentFinishedUnregisterTwitter(code == 0, {}));
        }
        Indicator::Stop();
    };
    LoginManager::Instance()->UnregistAccountTransferAsync(
        &Send, finished, Own<Model>().Twitter().GetAccountTransferUnregist(), Title::Connect::Salt());
    CloseScreen();
}

void Control::OnClickAppleRegister() {
    Indicator::Start();
    const auto close = [self = Engine::Ref<Control>(this)](int32_t) {
        Indicator::Stop(true);
        if (self) self->CloseScreen();
    };
    const auto finished = [close](const auto& answer, int32_t code, const std::string&) {
        if (!answer || code == LoginManager::kNotReady) return close(-1);
        SceneManager::AddScene("Common.Dialog", Model::CreateArgumentFinishedRegisterAppleID(code == 0, close));
    };
    connect_->RequestAccountTransferAppleIDRegister(Context::Uuid(), Context::Account(), Title::Connect::Salt(),
                                                    finished, close);
}

// Scene

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().closed = argument->closed;
    if (argument->twitter) Own<Model>().SetTwitter(argument->twitter);
}

}  // namespace Ivra::Scenes::Setting::Inheriting

REGISTER_COMPONENT(Ivra::Scenes::Setting::Inheriting::View)
VIEW_TEMPLATE("Prefabs/Setting/Inheriting/inheriting", Ivra::Scenes::Setting::Inheriting::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Inheriting)
