#include <algorithm>

#include "api/collectword/CollectWordRanking.h"
#include "api/event/EventCalls.h"
#include "api/stage/Stage.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Adventures.h"
#include "server/rules/Cycles.h"
#include "server/rules/Scores.h"
#include "server/rules/Towers.h"
#include "server/rules/Trials.h"
#include "server/rules/WordCollection.h"

// What runs now, how far the player is in it, and what it earns.

using namespace Ivra;

namespace {

// Two banners in the list of events: a picture, and the button below it.
struct EventDisplay {
    int32_t banner_id{};
    int32_t under_banner_id{};
    int32_t event_id{};  // 0: it always hangs there
    RECORD(EventDisplay, banner_id, under_banner_id, event_id)
};

// When the event ends: 0 if players needn't know, nothing if it doesn't run.
std::optional<int64_t> EndOf(PlayerCall& call, int32_t eventId) {
    if (eventId == 0) return 0;
    if (const auto tower = Towers::Describe(call.world); tower->id == eventId) return tower->end_ts;
    const auto* const event = call.world.Find("events", &Trials::EventBase::event_id, eventId);
    if (!event) return {};
    const auto info = Trials::Describe(call, *event);
    return info->is_open ? std::optional(info->event_end_ts) : std::nullopt;
}

Json Stage(PlayerCall& call) {
    Http::Stage::StageResponse answer;
    for (const EventDisplay& display : call.world.Table<EventDisplay>("event_displays")) {
        const auto end = EndOf(call, display.event_id);
        if (!end) continue;
        auto shown = std::make_shared<Http::Event::Display>();
        shown->banner_id = display.banner_id;
        shown->under_banner_id = display.under_banner_id;
        shown->end_ts = *end;
        answer.display_id_list.push_back(std::move(shown));
    }
    for (const auto& row : call.world.Stages()) {
        if (!row.event_list.empty()) answer.stage_list.push_back(Trials::Describe(call, row));
    }
    answer.collect_word_list = WordCollection::Of(call);
    answer.adv_list = Adventures::Of(call);
    answer.tower_base_list = {Towers::Describe(call.world)};
    answer.tower_list = {Towers::ClimbOf(call)};
    return ToAnswer(answer);
}
ANSWER("Stage.do", Stage)

int32_t RunningEventOf(PlayerCall& call) {
    const auto id = static_cast<int32_t>(call.form.Number("event_id"));
    if (id == 0 || !EndOf(call, id))
        throw Refusal{ResCode::COLLECTWORD_NOT_OPEN_ERROR, "このまつりは、もう おわりました。"};
    return id;
}

Json EventHomeworkList(PlayerCall& call) {
    const int32_t event = RunningEventOf(call);
    const auto climb = Towers::ClimbOf(call);
    Http::Event::EventHomeworkListResponse answer;
    answer.progress = climb->base_id == event ? climb->floor : Scores::Of(call, event);
    answer.homework_list = Scores::RewardsOf(call.world, event, answer.progress);
    return ToAnswer(answer);
}
ANSWER("EventHomeworkList.do", EventHomeworkList)

// The page of ten that holds the place before `ranking`, or for 0 the player's own; otherwise the nearest.
Json CollectWordRanking(PlayerCall& call) {
    constexpr int64_t kPage = 10;
    const int32_t event = RunningEventOf(call);
    const auto users = Scores::Ranking(call, event);
    const int64_t asked = call.form.Number("ranking");
    const int64_t place = asked == 0 ? Scores::PlaceOf(call, event) : asked - 1;
    const int64_t first = (std::clamp<int64_t>(place, 1, std::max<int64_t>(1, std::ssize(users))) - 1) / kPage * kPage;
    Http::CollectWord::CollectWordRankingResponse answer;
    for (int64_t i = first; i < std::min<int64_t>(first + kPage, std::ssize(users)); ++i)
        answer.usr.push_back(users[static_cast<size_t>(i)]);
    return ToAnswer(answer);
}
ANSWER("CollectWordRanking.do", CollectWordRanking)

Json GetTrialCycle(PlayerCall& call) {
    Http::Event::GetTrialCycleResponse answer;
    answer.trial_cycles = Cycles::Visit(call);
    return ToAnswer(answer);
}
ANSWER("GetTrialCycle.do", GetTrialCycle)

}  // namespace
