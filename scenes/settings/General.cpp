#include "scenes/settings/General.h"

#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/input/Vibration.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Setting::Option::General {

using Prefs = PrefsManager::OptionPrefs;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

void View::Setup() {
    Bind(*btlHint, Prefs::HINT, Prefs::DEFAULT_HINT, Context::BtlHint);
    Bind(*btlMsg, Prefs::BTLMSG, Prefs::DEFAULT_BTLMSG, Context::BtlMsgReplay);
    Bind(*questConform, Prefs::QUEST_CONFORM, Prefs::DEFAULT_QUEST_CONFORM, Context::QuestConfrom);
    Bind(*defeatRetry, Prefs::DEFEAT_RETRY, Prefs::DEFAULT_DEFEAT_RETRY, Context::DefeatRetry);
    Bind(*bringupPowerUpSkip, Prefs::BRINGUP_POWERUP_SKIP, Prefs::DEFAULT_BRINGUP_POWERUP_SKIP,
         Context::BringupPowerUpSkip);
    Bind(*vibMultiTurnStart, Prefs::VIB_MULTI_TURN_START, Prefs::DEFAULT_VIB_MULTI_TURN_START,
         Context::VibMultiTurnStart);
    Bind(*vibMultiRoomJoin, Prefs::VIB_MULTI_ROOM_JOIN, Prefs::DEFAULT_VIB_ROOM_JOIN, Context::VibMultiRoomJoin);
    // So that he knows what it will be like.
    for (const auto& check : {vibMultiTurnStart, vibMultiRoomJoin}) {
        check->btn().onClick.AddListener(this, [check] {
            if (check->GetBtnStat()) Engine::Vibrate();
        });
    }
    Setup(TextTable::GetText("setting_option_general"), "", {}, Dialog::Size::Default, true, true, {});
}

void View::Bind(Common::CheckButton& check, const char* key, bool isOnAtFirst, bool& inUse) {
    check.SetBtnText(TextTable::GetText("setting_on"), TextTable::GetText("setting_off"));
    check.SetBtnStat(PrefsManager::GetBool(key, isOnAtFirst, true));
    check.btn().onClick.AddListener(this, [&check, key, isOnAtFirst, &inUse] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        inUse = !PrefsManager::GetBool(key, isOnAtFirst, true);
        check.SetBtnStat(inUse);
        PrefsManager::SetBool(key, inUse);
    });
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/Option/option_general", [](View& view) { view.Setup(); });
}

}  // namespace Ivra::Scenes::Setting::Option::General

REGISTER_COMPONENT(Ivra::Scenes::Setting::Option::General::View)
VIEW_TEMPLATE("Prefabs/Setting/Option/option_general", Ivra::Scenes::Setting::Option::General::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Option::General)
