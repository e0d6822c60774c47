#include "scenes/common/connect/ConnectBase.h"

#include "api/account/Account.h"
#include "assets/bundles/Manager.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/BuildTime.h"
#include "framework/core/scene/Manager.h"
#include "framework/core/util/CrashLogManager.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/ResCode.h"
#include "framework/net/login/Util.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace IVKT::Scene {

using Ivra::Util::Context;
using ZLKIT::Http::Manager;
namespace Dialog = Ivra::Scenes::Common::Dialog;

namespace {

constexpr int32_t kMustUpdate = 2, kAskElsewhere = 3;  // of UrlResponse::status

}  // namespace

void ConnectBase::RequestUrl(UrlCallback callback, int redirectsLeft) {
    const auto request =
        Ivra::Http::UrlRequest::Create(BuildTime::BUILD_VERSION, Context::GetPlatform(), Context::Account());
    Common::Connect::Request(request, [=](const UrlAnswer& answer, int32_t, const std::string&) {
        DelegateRequestUrl(answer, callback, redirectsLeft);
    });
}

void ConnectBase::DelegateRequestUrl(const UrlAnswer& res, UrlCallback callback, int redirectsLeft) {
    if (!res) {
        if (callback) callback(nullptr);
        return;
    }
    Context::data().baseDataUrl = res->base_data_url;
    CrashLogManager::SetExtraData("SERVER", "revision", res->sv_revision);
    if (res->status == kAskElsewhere && !res->redirect_url.value_or("").empty()) {
        if (redirectsLeft == 0) {
            const auto tellCaller = [callback](const auto&, int32_t, const std::string&) {
                if (callback) callback(nullptr);
            };
            return Common::Connect::ErrorSystemDelegate(
                CommonResCode::CONNECTION_ERROR, ZLKIT::Text::Manager::GetText("error_connect_msg"), tellCaller, true);
        }
        Manager::SetServerRoot("root", *res->redirect_url);
        return RequestUrl(std::move(callback), redirectsLeft - 1);
    }
    if (res->status == kMustUpdate) return ErrorRomUpdate();

    Manager::SetServerRoot("sim", res->base_data_url);
    Manager::SetServerRoot("chat", res->chat_url);
    ZLKIT::Ab::Manager::Initialize(res->asset_bundle_url, res->asset_bundle_version, ZLKIT::Ab::Define::Language::ja);
    ZLKIT::Ab::Verbose::Enabled = true;
    Context::data().UserPolicyVersion = res->user_policy_version;
    if (callback) callback(res);
}

void ConnectBase::ErrorRomUpdate() {
    using ZLKIT::Text::Manager;
    Dialog::Button toStore = Dialog::Button::Close();
    toStore.color = Dialog::Button::Color::Blue;
    toStore.text = Manager::GetText("error_rom_version_button_android");
    toStore.onClick = [] { Common::Browser::Open(Common::Connect::RomAndroidUrl); };
    const auto startAgain = [](int32_t) {
        ZLKIT::Scene::Manager::ClearStack();
        ZLKIT::Scene::Manager::ChangeScene("Boot");
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(Manager::GetText("error_rom_version_title_android"),
                                           Manager::GetText("error_rom_version_msg_android"), startAgain,
                                           Dialog::Size::Default, false, false, Dialog::Buttons{toStore}));
}

std::string ConnectBase::CreateSecureId(const std::string& account, const std::string& salt) {
    return ZLKIT::Login::Util::GetLoginSecureID(account, salt);
}

}  // namespace IVKT::Scene
