#include "scenes/common/push/EventStart.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Event.h"
#include "api/notification/Notification.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/CompetitionData.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/push/Manager.h"

namespace Ivra::Scenes::Common {

using Keys = Setting::PrefsManager::OptionPrefs;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kPushId = 3;       // on the device
constexpr int32_t kEventStarts = 1;  // the server's number for this kind of notice

struct Start {
    int64_t time;
    std::string name;
};

std::optional<Start> NextStart() {
    auto& store = Util::Context::data();
    std::vector<Start> starts;
    for (const auto& event : store.GetAdventureBaseDataList()) {
        starts.push_back({event->master->start_ts, event->master->name});
    }
    for (const auto& event : store.GetCollectWordData()) {
        starts.push_back({event->master->start_ts, event->master->name});
    }
    for (const auto& competition : store.CompetitionRepository().GetCompetitionDataList()) {
        for (const auto& round : competition->Rounds) {
            starts.push_back({round.StartTs, TextTable::GetText("competition_menu")});
        }
    }
    std::erase_if(starts, [](const Start& start) { return start.time <= ZLKIT::Common::Time::Manager::clientTime(); });
    const auto next = std::ranges::min_element(starts, {}, &Start::time);
    return next == starts.end() ? std::nullopt : std::optional(*next);
}

void Plan(bool isWanted) {
    using Pushes = ZLKIT::OxboPass::Dwisk::Manager;
    Setting::PrefsManager::SetBool(Keys::PUSH_GAME, isWanted);
    Pushes::UnregisterLocalPush(kPushId);
    const auto next = isWanted ? NextStart() : std::nullopt;
    if (next)
        Pushes::RegisterLocalPush(kPushId, TextTable::GetText("trial_library_shedule_push", {next->name}), next->time);
}

}  // namespace

void FetchEventPush() {
    static std::string askedIn;
    const std::string& session = ZLKIT::Http::Manager::SessionID;
    if (std::exchange(askedIn, session) == session) return;
    const auto answered = [](const auto& answer, int32_t, const std::string&) {
        if (!answer) return;
        const auto known = std::ranges::find_if(
            answer->data, [](const auto& notice) { return notice && notice->push_type == kEventStarts; });
        Plan(known == answer->data.end() || (*known)->is_push > 0);
    };
    IVKT::Common::Connect::RequestBackGround(Http::Notification::UserGetNotificationRequest::Create(), answered, false,
                                             true);
}

void ChooseEventPush(bool isWanted) {
    if (isWanted == Setting::PrefsManager::GetBool(Keys::PUSH_GAME, Keys::DEFAULT_PUSH_GAME)) return;
    Plan(isWanted);
    IVKT::Common::Connect::RequestBackGround(
        Http::Notification::UserSetNotificationRequest::Create(std::vector<int32_t>{kEventStarts, isWanted}));
}

}  // namespace Ivra::Scenes::Common
