#include <algorithm>

#include "api/home/HomeCalls.h"
#include "server/calls/home/Part.h"
#include "server/rules/Towers.h"
#include "server/rules/Trials.h"

// The quests beside the map: growth, amulets, trials, and the tower.

using namespace Ivra;

namespace {

using Http::Event::EventBase;

// The events that stand on one stage with those of the type that was asked for.
Json GetQuestData(PlayerCall& call) {
    Http::Home::GetQuestDataResponse answer;
    const auto isWanted = [&call](int32_t id) {
        const auto* const event = call.world.Find("events", &EventBase::event_id, id);
        return event && event->event_type == call.form.Number("type");
    };
    const auto stage = std::ranges::find_if(call.world.Stages(), [&isWanted](const auto& row) {
        return std::ranges::any_of(row.event_list, isWanted);
    });
    if (stage != call.world.Stages().end()) answer.event_list = Trials::OfStage(call, *stage);
    return ToAnswer(answer);
}
ANSWER("GetQuestData.do", GetQuestData)

Json GetTowerData(PlayerCall& call) {
    Http::Home::GetTowerDataResponse answer;
    answer.towerBase = Towers::Describe(call.world);
    answer.tower = Towers::ClimbOf(call);
    return ToAnswer(answer);
}
ANSWER("GetTowerData.do", GetTowerData)

void TellQuests(PlayerCall& call, HomeAnswer& answer) { answer.tower_end_ts = Towers::Describe(call.world)->end_ts; }
HOME_PART(TellQuests)

}  // namespace
