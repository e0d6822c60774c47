#include "scenes/events/library/Reservations.h"

#include <algorithm>

#include "api/account/Loading.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/push/Manager.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

using Option = Setting::PrefsManager::OptionPrefs;
using Setting::PrefsManager;
using Util::Context;
using Pushes = ZLKIT::OxboPass::Dwisk::Manager;

namespace {

ZLKIT::Common::Time::DateTime LocalTime(int64_t time) { return Util::DateTimeExtension::FromUnixTime(time); }

int32_t RarityOf(const PushSchedule& start) {
    const auto event = Context::data().GetEventData(start.eventId);
    const auto card = event ? Context::data().GetCardDataByBaseId(event->master->card_id) : nullptr;
    return card && card->master() ? card->master()->rarity : 0;
}

// The line that tells of these starts; empty when none of their trials is known.
std::string NoticeOf(const std::vector<PushSchedule>& starts) {
    std::string names;
    for (const PushSchedule& start : starts) {
        const auto event = Context::data().GetEventData(start.eventId);
        if (event) names += (names.empty() ? "" : "、") + event->master->event_name;
    }
    return names.empty() ? "" : ZLKIT::Text::Manager::GetText("trial_library_shedule_push", {names});
}

}  // namespace

PushScheduleDatas PushScheduleDatas::RestorePushSchedule() {
    PushScheduleDatas restored;
    const std::string stored = PrefsManager::GetString(Option::PUSH_SCHEDULE, Option::DEFAULT_PUSH_SCHEDULE);
    if (stored.empty()) return restored;
    try {
        const auto lists = ZLKIT::Common::Json::ReadRows<PushScheduleDatas>("[" + stored + "]");
        if (!lists.empty()) restored = lists.front();
    } catch (const ZLKIT::Common::Json::Error&) {
        // A damaged list is an empty one.
    }
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    std::erase_if(restored.pushList, [now](const PushSchedule& start) { return start.startTs <= now; });
    return restored;
}

bool PushScheduleDatas::Contains(const Http::LoadingEvent& start) const {
    return std::ranges::any_of(pushList, [&start](const PushSchedule& reserved) {
        return reserved.eventId == start.event_id && reserved.startTs == start.start_ts;
    });
}

void PushScheduleDatas::SetScheduleReserve(const Http::LoadingEvent& start, bool isReserved) {
    if (Contains(start) == isReserved) return;
    int32_t pushId = std::stoi(LocalTime(start.start_ts).ToString("MMddHHmm"));
    if (isReserved) {
        if (start.start_ts <= ZLKIT::Common::Time::Manager::clientTime()) return;
        pushList.push_back({start.event_id, start.start_ts, pushId});
    } else {
        const auto reserved = std::ranges::find_if(pushList, [&start](const PushSchedule& one) {
            return one.eventId == start.event_id && one.startTs == start.start_ts;
        });
        pushId = reserved->pushId;  // the device may be in another time zone by now
        pushList.erase(reserved);
    }
    Store();
    UpdatePush(pushId);
}

void PushScheduleDatas::Store() const { PrefsManager::SetString(Option::PUSH_SCHEDULE, Engine::ToJson(*this)); }

void PushScheduleDatas::UpdatePush(int32_t pushId) const {
    std::vector<PushSchedule> starts;
    std::ranges::copy_if(pushList, std::back_inserter(starts),
                         [pushId](const auto& one) { return one.pushId == pushId; });
    Pushes::UnregisterLocalPush(pushId);
    if (starts.empty()) return;
    std::ranges::stable_sort(starts, std::greater(), &RarityOf);
    const std::string notice = NoticeOf(starts);
    if (!notice.empty()) Pushes::RegisterLocalPush(pushId, notice, starts.front().startTs);
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
