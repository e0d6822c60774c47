#include "scenes/settings/Push.h"

#include "assets/sound/SePlayer.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/push/EventStart.h"
#include "scenes/common/push/Recovery.h"

namespace Ivra::Scenes::Setting::Option::Push {

using Prefs = PrefsManager::OptionPrefs;
using TextTable = ZLKIT::Text::Manager;

void View::Setup() {
    const auto show = [this](Common::CheckButton& check, bool isOn) {
        check.SetBtnText(TextTable::GetText("setting_on"), TextTable::GetText("setting_off"));
        check.SetBtnStat(isOn);
        check.btn().onClick.AddListener(this, [&check] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            check.SetBtnStat(!check.GetBtnStat());
        });
    };
    show(*btnStamina, PrefsManager::GetBool(Prefs::PUSH_STAMINA, Prefs::DEFAULT_PUSH_STAMINA, true));
    show(*btnKotonoki, PrefsManager::GetBool(Prefs::PUSH_KOTONOKI, Prefs::DEFAULT_PUSH_KOTONOKI, true));
    show(*btnGame, PrefsManager::GetBool(Prefs::PUSH_GAME, Prefs::DEFAULT_PUSH_GAME, true));
    Setup(TextTable::GetText("setting_option_push"), "", {}, Dialog::Size::Default, true, true, {});
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/Option/option_push", [](View& view) { view.Setup(); });
}

void Control::OnEnd() {
    if (const View* const view = OwnView<View>()) {
        PrefsManager::SetBool(Prefs::PUSH_STAMINA, view->btnStamina->GetBtnStat());
        PrefsManager::SetBool(Prefs::PUSH_KOTONOKI, view->btnKotonoki->GetBtnStat());
        Common::ChooseEventPush(view->btnGame->GetBtnStat());
        Engine::Settings::Flush();
        Common::PlanStaminaPush();
        Common::PlanKotonokiPush();
    }
    Dialog::Control::OnEnd();
}

}  // namespace Ivra::Scenes::Setting::Option::Push

REGISTER_COMPONENT(Ivra::Scenes::Setting::Option::Push::View)
VIEW_TEMPLATE("Prefabs/Setting/Option/option_push", Ivra::Scenes::Setting::Option::Push::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Option::Push)
