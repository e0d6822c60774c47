#include "scenes/startup/boot/Boot.h"

#include "api/account/Account.h"
#include "data/context/Context.h"
#include "data/util/RuntimePermissionHelper.h"
#include "engine/assets/Resources.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/CommonServices.h"
#include "scenes/shop/services/OfferWall.h"

namespace Ivra::Scenes::Boot {

View* View::Create() { return ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/boot_ui", nullptr, "Boot"); }

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (connect_) return;
    view_ = View::Create();
    connect_ = std::make_unique<Connect>();
    // Whatever the old screens have asked the server for would be answered over the first ones.
    ZLKIT::Http::Manager::Clear();
    // Screens that went in the middle of a wait have left it on; those that dialogs uncovered have opened the menu
    // again.
    IVKT::Scene::UI::Indicator::Stop(true);
    Common::CommonServices::current.closeMenus();
    mode_->set(State::Init);
}

// The client's own few texts serve until those from the server are there.
void Control::Init_Init() {
    if (const auto texts = Engine::Resources::LoadText("Ja/boot_text")) ZLKIT::Text::Manager::SetJson(*texts);
    ZLKIT::Common::Time::UnixTime::defaultLocale = Util::Context::TimeLocal();
    mode_->set(State::GetURL);
}

void Control::GetURL_Init() {
    connect_->RequestUrl([self = Engine::Ref<Control>(this)](const std::shared_ptr<Http::UrlResponse>& answer) {
        if (self) self->DelegateGetUrl(answer);
    });
}

// The player has read why there is no answer; the addresses are asked for again.
void Control::DelegateGetUrl(const std::shared_ptr<Http::UrlResponse>& answer) {
    if (answer) {
        mode_->set(State::Oxbo);
    } else {
        GetURL_Init();
    }
}

void Control::Oxbo_Init() {
    ZLKIT::OxboPass::Oxbo::Manager::StartInitialize();
    Util::AppTrackingPermissionHelper::AppTrackingStatusExecute();
    IVKT::Scene::SceneBase::ChangeSceneTransition("TitleSafety");
    mode_->set(State::None);
}

void Scene::OnInitScene() { Engine::Input::SetMultiTouch(false); }

}  // namespace Ivra::Scenes::Boot

REGISTER_COMPONENT(Ivra::Scenes::Boot::View)
VIEW_TEMPLATE("Prefabs/_Common/boot_ui", Ivra::Scenes::Boot::View)
REGISTER_SCENE(Ivra::Scenes::Boot)
