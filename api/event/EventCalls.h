#pragma once

#include "api/account/Loading.h"
#include "api/base/Record.h"
#include "api/event/Event.h"
#include "api/homework/Homework.h"
#include "api/master/Item.h"
#include "api/user/User.h"

// Trials: when they come back, the cycles that they form, and the library that reopens closed ones.

namespace Ivra::Http::Event {

struct EventHomeworkListResponse : Response {
    int32_t progress{};
    std::vector<std::shared_ptr<Homework::HomeworkInfo>> homework_list;
    RECORD(EventHomeworkListResponse, progress, homework_list)
};

// Asks for the missions of an event.
struct EventHomeworkListRequest : Call<EventHomeworkListRequest, EventHomeworkListResponse> {
    static constexpr CallSettings call{.path = "EventHomeworkList.do"};
    int32_t event_id{};
    FORM_FIELDS(event_id)
};

struct TrialCycleElement {
    int32_t card_base_id{};  // the card that the trial is about
    std::string advice_message;
    std::shared_ptr<EventInfo> trial;
    RECORD(TrialCycleElement, card_base_id, advice_message, trial)
};

// Trials to be cleared one after the other. `reward_obtain_status`: 0 not yet, 1 earned with this answer, 2 earned
// before.
struct TrialCycle {
    int32_t cycle_id{};
    std::string cycle_name;
    std::vector<std::shared_ptr<TrialCycleElement>> cycle_elements;
    int32_t reward_obtain_status{};
    std::shared_ptr<Item::Reward> reward;
    RECORD(TrialCycle, cycle_id, cycle_name, cycle_elements, reward_obtain_status, reward)
};

struct GetTrialCycleResponse : Response {
    std::vector<std::shared_ptr<TrialCycle>> trial_cycles;
    RECORD(GetTrialCycleResponse, trial_cycles)
};

struct GetTrialCycleRequest : Call<GetTrialCycleRequest, GetTrialCycleResponse> {
    static constexpr CallSettings call{.path = "GetTrialCycle.do"};
};

// A trial that is new in the library.
struct NotificationEvent {
    int32_t event_id{};
    RECORD(NotificationEvent, event_id)
};

struct GetTrialLibraryListResponse : Response {
    std::vector<std::shared_ptr<EventInfo>> trial_library_list;
    std::vector<int32_t> limited_event_ids;
    std::vector<std::shared_ptr<NotificationEvent>> notification_event_list;
    RECORD(GetTrialLibraryListResponse, trial_library_list, limited_event_ids, notification_event_list)
};

struct GetTrialLibraryListRequest : Call<GetTrialLibraryListRequest, GetTrialLibraryListResponse> {
    static constexpr CallSettings call{.path = "GetTrialLibraryList.do"};
};

struct GetTrialScheduleResponse : Response {
    std::vector<std::shared_ptr<EventInfo>> trial_list;
    std::vector<std::shared_ptr<LoadingEvent>> trial_schedule;
    RECORD(GetTrialScheduleResponse, trial_list, trial_schedule)
};

struct GetTrialScheduleRequest : Call<GetTrialScheduleRequest, GetTrialScheduleResponse> {
    static constexpr CallSettings call{.path = "GetTrialSchedule.do"};
};

struct LibraryOpenResponse : Response {
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<EventInfo>> library_event_list;
    RECORD(LibraryOpenResponse, usr, library_event_list)
};

// Reopens a closed trial for library points.
struct LibraryOpenRequest : Call<LibraryOpenRequest, LibraryOpenResponse> {
    static constexpr CallSettings call{.path = "LibraryOpen.do"};
    int32_t event_id{};
    FORM_FIELDS(event_id)
};

struct RecoveryLibraryPointResponse : Response {
    std::shared_ptr<User::LibraryPointInfo> library_point_info;
    std::shared_ptr<User::Item> item;  // what is left of the item
    RECORD(RecoveryLibraryPointResponse, library_point_info, item)
};

// Fills up the library points for an item.
struct RecoveryLibraryPointRequest : Call<RecoveryLibraryPointRequest, RecoveryLibraryPointResponse> {
    static constexpr CallSettings call{.path = "RecoveryLibraryPoint.do", .key = RequestKey::None};
    int32_t item_id{};
    FORM_FIELDS(item_id)
};

}  // namespace Ivra::Http::Event

namespace Ivra::Http {

// The speech bubble of a trial. No answer and no master table brings any.
struct TrialBalloonBase {
    int32_t id{};
    int32_t trial_id{};
    int32_t term_id{};
    RECORD(TrialBalloonBase, id, trial_id, term_id)
};

}  // namespace Ivra::Http
