#include "server/rules/Trials.h"

#include <algorithm>

#include "framework/net/http/ResCode.h"
#include "server/rules/Clock.h"
#include "server/rules/Quests.h"

using namespace Ivra;
using Http::Quest::QuestBase;

namespace {

// What an event asks beside the time in which it is shown. Hours are those of Japan.
struct TrialTerms {
    int32_t event_id{};
    int32_t entries_a_day{};  // 0: as often as he likes
    int32_t from_hour{};
    int32_t to_hour{24};
    RECORD(TrialTerms, event_id, entries_a_day, from_hour, to_hour)
};

struct TrialVisit {
    int32_t event_id{};
    int32_t times{};
    RECORD(TrialVisit, event_id, times)
};

// How often the player has entered each event on one day.
struct TrialDiary {
    int64_t day{};
    std::vector<TrialVisit> visits;
    RECORD(TrialDiary, day, visits)
};

struct Period {
    int64_t start, end;
    bool Contains(int64_t time) const { return start <= time && time < end; }
};

TrialTerms TermsOf(const World& world, int32_t eventId) {
    const auto* const terms = world.Find("trials", &TrialTerms::event_id, eventId);
    return terms ? *terms : TrialTerms{};
}

// The present one, or today's.
Period PeriodOf(const Trials::EventBase& event, const TrialTerms& terms) {
    constexpr int64_t kHour = 60 * Clock::kMinute, kJapan = 9 * kHour;
    if (terms.from_hour == 0 && terms.to_hour == 24) return {event.display_start_ts, event.display_end_ts};
    const int64_t midnight = (Clock::Now() + kJapan) / Clock::kDay * Clock::kDay - kJapan;
    return {std::max(event.display_start_ts, midnight + terms.from_hour * kHour),
            std::min(event.display_end_ts, midnight + terms.to_hour * kHour)};
}

TrialDiary& Today(PlayerCall& call) {
    auto& diary = call.Mine<TrialDiary>();
    if (diary.day != Clock::Today()) diary = {Clock::Today(), {}};
    return diary;
}

int32_t VisitsOf(PlayerCall& call, int32_t eventId) {
    const auto& visits = Today(call).visits;
    const auto visit = std::ranges::find(visits, eventId, &TrialVisit::event_id);
    return visit == visits.end() ? 0 : visit->times;
}

}  // namespace

std::shared_ptr<Trials::EventInfo> Trials::Describe(PlayerCall& call, const EventBase& event) {
    constexpr int64_t kForGood = 10 * 365 * Clock::kDay;  // ends that players needn't know of
    constexpr int32_t kNoLimit = -1;
    const TrialTerms terms = TermsOf(call.world, event.event_id);
    const Period period = PeriodOf(event, terms);
    auto info = std::make_shared<EventInfo>();
    info->event_id = event.event_id;
    info->type = event.event_type;
    info->event_start_ts = period.start;
    info->event_end_ts = period.end - Clock::Now() < kForGood ? period.end : 0;
    info->is_open = period.Contains(Clock::Now());
    if (!info->is_open && Clock::Now() < period.start) info->trial_start_ts = period.start;
    info->daily_limit_num =
        terms.entries_a_day > 0 ? std::max(0, terms.entries_a_day - VisitsOf(call, event.event_id)) : kNoLimit;
    for (const QuestBase& quest : call.world.Table<QuestBase>("quests")) {
        if (quest.event_id != event.event_id) continue;
        info->stage_id = quest.stage_id;
        info->quest_list.push_back(Quests::Describe(call.world, call.player, quest));
    }
    info->is_clear = !info->quest_list.empty() &&
                     std::ranges::all_of(info->quest_list, [](const auto& quest) { return quest->is_clear; });
    return info;
}

std::vector<std::shared_ptr<Trials::EventInfo>> Trials::OfStage(PlayerCall& call, const Http::Quest::StageBase& stage) {
    std::vector<std::shared_ptr<EventInfo>> events;
    for (const int32_t id : stage.event_list) {
        const auto* const event = call.world.Find("events", &EventBase::event_id, id);
        if (!event) continue;
        auto info = Describe(call, *event);
        if (info->is_open && !info->quest_list.empty()) events.push_back(std::move(info));
    }
    return events;
}

void Trials::CheckEntry(PlayerCall& call, const QuestBase& quest) {
    const auto* const event = quest.event_id > 0 ? call.world.Find("events", &EventBase::event_id, quest.event_id) : nullptr;
    if (!event) return;
    const TrialTerms terms = TermsOf(call.world, event->event_id);
    if (!PeriodOf(*event, terms).Contains(Clock::Now()))
        throw Refusal{ResCode::QUEST_START_ERROR, "このクエストは、いまは ひらいていません。"};
    if (terms.entries_a_day > 0 && VisitsOf(call, event->event_id) >= terms.entries_a_day)
        throw Refusal{Quests::kUsedUp, "きょうは もう出かけられません。\nまた あした！"};
}

void Trials::NoteEntry(PlayerCall& call, const QuestBase& quest) {
    if (TermsOf(call.world, quest.event_id).entries_a_day == 0) return;
    auto& visits = Today(call).visits;
    const auto visit = std::ranges::find(visits, quest.event_id, &TrialVisit::event_id);
    if (visit == visits.end()) {
        visits.push_back({quest.event_id, 1});
    } else {
        ++visit->times;
    }
}
