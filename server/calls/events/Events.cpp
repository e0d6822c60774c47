#include <algorithm>

#include "api/collectword/CollectWordRanking.h"
#include "api/event/EventCalls.h"
#include "api/stage/Stage.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Clock.h"
#include "server/rules/Cycles.h"
#include "server/rules/Quests.h"
#include "server/rules/Scores.h"
#include "server/rules/Towers.h"
#include "server/rules/Trials.h"
#include "server/rules/WordCollection.h"

// What runs now, how far the player is in it, and what it earns.

using namespace Ivra;

namespace {

using Http::Adventure::AdventureBase;

// Two banners in the list of events: a picture, and the button below it.
struct EventDisplay {
    int32_t banner_id{};
    int32_t under_banner_id{};
    int32_t event_id{};  // 0: it always hangs there
    RECORD(EventDisplay, banner_id, under_banner_id, event_id)
};

// The cards that draw an adventure's boss near.
struct AdventureLure {
    int32_t event_id{};
    std::vector<Http::Adventure::CharaUprate> cards;
    RECORD(AdventureLure, event_id, cards)
};

bool IsRunning(int64_t start, int64_t end) { return start <= Clock::Now() && Clock::Now() < end; }

// When the event ends: 0 if players needn't know, nothing if it doesn't run.
std::optional<int64_t> EndOf(PlayerCall& call, int32_t eventId) {
    if (eventId == 0) return 0;
    if (const auto tower = Towers::Describe(call.world); tower->id == eventId) return tower->end_ts;
    const auto* const event = call.world.Find("events", &Trials::EventBase::event_id, eventId);
    if (!event) return {};
    const auto info = Trials::Describe(call, *event);
    return info->is_open ? std::optional(info->event_end_ts) : std::nullopt;
}

std::shared_ptr<Http::Adventure::AdventureInfo> Describe(PlayerCall& call, const AdventureBase& adventure) {
    auto info = std::make_shared<Http::Adventure::AdventureInfo>();
    info->base_id = adventure.event_id;
    info->is_open = true;
    info->defeat_num = Scores::Of(call, adventure.event_id);
    info->ranking = Scores::PlaceOf(call, adventure.event_id);
    for (const auto& stage : call.world.Stages()) {
        if (std::ranges::find(stage.event_list, adventure.event_id) != stage.event_list.end())
            info->enter_stage_id = stage.stage_id;
    }
    if (const auto* const lure = call.world.Find("adventure_lures", &AdventureLure::event_id, adventure.event_id)) {
        for (const auto& card : lure->cards)
            info->chara_uprate_list.push_back(std::make_shared<Http::Adventure::CharaUprate>(card));
    }
    return info;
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
        if (row.event_list.empty()) continue;
        auto stage = std::make_shared<Http::Quest::Stage>();
        stage->map_id = row.map_id;
        stage->stage_id = row.stage_id;
        stage->area_id = row.area_id;
        stage->is_open = Quests::IsOpen(call.world, call.player, row);
        stage->event_list = Trials::OfStage(call, row);
        for (const int32_t id : row.quest_list) {
            if (const auto* const quest = call.world.Quest(id))
                stage->quest_list.push_back(Quests::Describe(call.world, call.player, *quest));
        }
        answer.stage_list.push_back(std::move(stage));
    }
    answer.collect_word_list = WordCollection::Of(call);
    for (const auto& adventure : call.world.Table<AdventureBase>("adventures")) {
        if (IsRunning(adventure.start_ts, adventure.end_ts)) answer.adv_list.push_back(Describe(call, adventure));
    }
    answer.tower_base_list = {Towers::Describe(call.world)};
    answer.tower_list = {Towers::ClimbOf(call)};
    return ToAnswer(answer);
}
ANSWER("Stage.do", Stage)

int32_t RunningEventOf(PlayerCall& call) {
    const auto id = static_cast<int32_t>(call.form.Number("event_id"));
    if (id == 0 || !EndOf(call, id)) throw Refusal{ResCode::COLLECTWORD_NOT_OPEN_ERROR, "このまつりは、もう 終わりました。"};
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
