#include "scenes/events/library/Connect.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"
#include "scenes/events/Trials.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

using Util::Context;

void Connect::RequestGetTrialSchedule(
    std::function<void(const std::shared_ptr<Http::Event::GetTrialScheduleResponse>&)> callback) {
    IVKT::Common::Connect::Request(Http::Event::GetTrialScheduleRequest::Create(),
                                   [callback = std::move(callback)](const auto& answer, int32_t, const auto&) {
                                       if (answer) Context::data().loadingEventDatas = answer->trial_schedule;
                                       callback(answer);
                                   });
}

void Connect::RequestGetTrialLibraryList(
    std::function<void(const std::shared_ptr<Http::Event::GetTrialLibraryListResponse>&)> callback) {
    IVKT::Common::Connect::Request(
        Http::Event::GetTrialLibraryListRequest::Create(),
        [callback = std::move(callback)](const auto& answer, int32_t, const auto&) {
            if (answer) {
                Util::IDataRepository& store = Context::data();
                std::vector<int32_t> ids;
                for (const auto& trial : answer->trial_library_list) ids.push_back(trial->event_id);
                store.TrialLibraryRepository().UpdateLibraryTrialDisplay(ids);
                UpdateTrials(answer->trial_library_list);
                store.TrialEventRepository().LibraryEventList = answer->trial_library_list;
                store.TrialEventRepository().NotificationEventList = answer->notification_event_list;
                store.TrialEventRepository().LimitedEventIdList = answer->limited_event_ids;
            }
            callback(answer);
        });
}

void Connect::RequestLibraryOpen(
    int32_t event_id,
    std::function<void(const std::shared_ptr<Http::Event::LibraryOpenResponse>&, int32_t code)> callback) {
    Context::data().TrialLibraryRepository().TrialPointUpdateBadgeStatus = false;
    IVKT::Common::Connect::Request(Http::Event::LibraryOpenRequest::Create(event_id),
                                   [callback = std::move(callback)](const auto& answer, int32_t code, const auto&) {
                                       if (answer) {
                                           Context::data().UpdateUser(answer->usr);
                                           UpdateTrials(answer->library_event_list);
                                       }
                                       callback(answer, code);
                                   });
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
