#include "scenes/settings/Contact.h"

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"

namespace Ivra::Scenes::Setting {

using Common::WebViewDialog::OpenPage;

namespace {

std::string TextOf(const char* key) { return ZLKIT::Text::Manager::GetText(key); }

}  // namespace

void Community::Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/community", [](View& view) {
        view.Setup(TextOf("setting_community"), "", {}, Common::Dialog::Size::Default, {});
        view.btnTwitter->Setup(TextOf("setting_community_news"),
                               [] { OpenPage("setting_twitter", TextOf("setting_community_news")); });
        view.btnSite->Setup(TextOf("setting_community_site"),
                            [] { OpenPage("setting_official", TextOf("setting_community_site")); });
    });
}

void Contact::Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/contact", [](View& view) {
        view.Setup(TextOf("setting_contact"), "", {}, Common::Dialog::Size::Default, {});
        view.txtUserId->SetText(Util::Context::UserId());
        view.btnCopyUserId->Setup(TextOf("setting_user_id_copy"), [] {
            ZLKIT::Common::NativePlugin::Clipboard::SetTextToClipboard(Util::Context::UserId());
            using namespace Common::Dialog;
            ZLKIT::Scene::Manager::AddScene(
                "Common.Dialog",
                std::make_shared<Argument>(TextOf("setting_user_id_copy_confirm"), TextOf("setting_user_id_copy_msg"),
                                           Closed(), Size::Default, Buttons{Button::Close()}));
        });
        view.btnContact->Setup(TextOf("setting_contact_page"),
                               [] { OpenPage("setting_contact", TextOf("setting_contact")); });
    });
}

void CP::Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/cp", [](View& view) {
        view.Setup(TextOf("setting_cp"), "", {}, Common::Dialog::Size::Default, {});
        const Http::User::UserInfo& user = *Util::Context::data().user;
        view.txtChargeNum->SetText(Util::IvraCommon::MakeFormatedStringByNum(user.cp));
        view.txtFreeNum->SetText(Util::IvraCommon::MakeFormatedStringByNum(user.cp_free));
    });
}

}  // namespace Ivra::Scenes::Setting

REGISTER_COMPONENT(Ivra::Scenes::Setting::Community::View)
REGISTER_COMPONENT(Ivra::Scenes::Setting::Contact::View)
REGISTER_COMPONENT(Ivra::Scenes::Setting::CP::View)
VIEW_TEMPLATE("Prefabs/Setting/community", Ivra::Scenes::Setting::Community::View)
VIEW_TEMPLATE("Prefabs/Setting/contact", Ivra::Scenes::Setting::Contact::View)
VIEW_TEMPLATE("Prefabs/Setting/cp", Ivra::Scenes::Setting::CP::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Community)
REGISTER_SCENE(Ivra::Scenes::Setting::Contact)
REGISTER_SCENE(Ivra::Scenes::Setting::CP)
