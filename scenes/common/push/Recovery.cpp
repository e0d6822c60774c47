#include "scenes/common/push/Recovery.h"

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/push/Manager.h"

namespace Ivra::Scenes::Common {

using Keys = Setting::PrefsManager::OptionPrefs;
using Util::Context;

namespace {

void Plan(int32_t pushId, bool isWanted, const char* message, int64_t time) {
    using Pushes = ZLKIT::OxboPass::Dwisk::Manager;
    Pushes::UnregisterLocalPush(pushId);
    if (!isWanted || time <= ZLKIT::Common::Time::Manager::clientTime()) return;
    Pushes::RegisterLocalPush(pushId, ZLKIT::Text::Manager::GetText(message), time);
}

}  // namespace

void PlanStaminaPush() {
    const auto& user = Context::data().user;
    Plan(1, Setting::PrefsManager::GetBool(Keys::PUSH_STAMINA, Keys::DEFAULT_PUSH_STAMINA, true),
         "common_push_stamina_max", user && user->ap_info ? user->ap_info->ap_full_recover_ts : 0);
}

void PlanKotonokiPush() {
    const auto& user = Context::data().user;
    Plan(2, Setting::PrefsManager::GetBool(Keys::PUSH_KOTONOKI, Keys::DEFAULT_PUSH_KOTONOKI, true),
         "common_push_kotonoki_max", user && user->silver_info ? user->silver_info->silver_full_recover_ts : 0);
}

}  // namespace Ivra::Scenes::Common
